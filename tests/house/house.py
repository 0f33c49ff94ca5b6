"""Checks that every include keeps to the storeys: the room(...) lines of CMakeLists.txt, from the ground up."""

import re
import unittest
from pathlib import Path

# These run without a window, so they leave the rooms of scene and screen alone.
BARE_ROOMS = ("game/mapdata", "game/rules", "game/records", "game/session")
SCREEN_ROOMS = ("engine/world", "engine/view", "engine/host")


def room_of(path, rooms):
    return next((room for room in rooms if path.startswith(room + "/")), None)


def faults_of_include(form, included, room, rooms, source):
    exists = (source / included).is_file()
    if form == "<":
        return [f"<{included}> is our own and is written in quotes"] if exists else []
    if not exists:
        return [f'"{included}" is not written from src/']
    target = room_of(included, rooms)
    if room and target and rooms.index(target) > rooms.index(room):
        return [f'"{included}" looks into a higher storey']
    if room in BARE_ROOMS and target in SCREEN_ROOMS:
        return [f'"{included}" needs {target}, which {room} does without']
    return []


def faults(house):
    rooms = re.findall(r"^room\(([\w/]+)", (house / "CMakeLists.txt").read_text(), re.MULTILINE)
    source = house / "src"
    found = []
    for file in sorted(path for path in source.rglob("*") if path.is_file()):
        path = file.relative_to(source).as_posix()
        room = room_of(path, rooms)
        if "/" in path and not room:
            found.append(f"{path}: stands in no room of CMakeLists.txt")
        for number, line in enumerate(file.read_text(errors="replace").splitlines(), 1):
            if match := re.match(r'\s*#\s*include\s*([<"])([^>"]+)', line):
                found += [f"{path}:{number}: {fault}" for fault in faults_of_include(*match.groups(), room, rooms, source)]
    return found


class House(unittest.TestCase):
    here = Path(__file__).resolve().parent

    def test_keeps_to_its_storeys(self):
        found = faults(self.here.parent.parent)
        self.assertFalse(found, "\n" + "\n".join(found))

    def test_finds_each_kind_of_fault(self):
        expected = (self.here / "fixture/faults.txt").read_text().splitlines()
        self.assertEqual(faults(self.here / "fixture"), expected)


if __name__ == "__main__":
    unittest.main()

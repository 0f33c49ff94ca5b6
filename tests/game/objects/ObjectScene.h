/*
 * Gives tests of game objects their data and their scene. PackedRow and SkillOf turn short texts
 * into table rows and skills, TemplateOf writes a template with one component, and ObjectScene
 * steps the entities at a fixed rate.
 */
#pragma once

#include "engine/tree/Classes.h"
#include "framework/attributes/definitions/Skill.h"
#include "framework/core/tables/NamedRows.h"
#include "game/objects/entities/MoveSystem.h"
#include "tests/support/EntityScene.h"
#include "tests/support/Rows.h"
#include "tests/support/TestAssets.h"
#include "tests/support/TestControl.h"

// A row of a table in its packed form, from slots by name.
template <class Record>
Value PackedRow(std::string_view text)
{
    // The record itself is not read afterwards. It is built while names is in scope, and before
    // Positional puts the slots in order.
    const Qel::NamedRows names;
    const Value authored = Rows(text);
    const Record record(authored);
    return names.Positional(authored);
}

inline std::shared_ptr<Qel::Skill> SkillOf(std::string_view text)
{
    return std::make_shared<Qel::Skill>(PackedRow<Qel::Skill>(text));
}

inline PackEntry TemplateOf(std::string name, std::string_view component, std::string_view fields = "{}")
{
    // The fields go in as they are, so they must be JSON: component "A" with the default gives
    // {"components": [{"A": {}}]}.
    return {std::move(name), AssetKind::Template,
            R"({"components": [{")" + std::string(component) + "\": " + std::string(fields) + "}]}"};
}

// Frames of a sixteenth of a second, in which entities move.
class ObjectScene : public EntityScene
{
protected:
    static constexpr int framesASecond = 16;

    ObjectScene() : EntityScene(1.0 / framesASecond) { EntitySystems::Add<MoveSystem>(); }

    // Part frames are cut off: 0.9 s is 14.4 frames and runs 14.
    static void RunSeconds(float seconds) { RunFrames(int(seconds * framesASecond)); }
    template <class Part, class Owner>
    static Part& AddPart(Owner& owner)
    {
        Part& part = *owner.Object().template Add<Part>();
        part.Init(owner);
        return part;
    }

    const Log::Capture log;
};

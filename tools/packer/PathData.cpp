/*
 * Makes outlines and draws them into pictures. ReadPathData and CutBox both give loops in units
 * with y pointing down; Fill scales them to pixels, measures how much of each pixel they cover and
 * blends the colour over it. Pictures store their lowest row first, so Fill turns the rows over.
 * SpreadColours works on the finished pixels and belongs after the last Fill, as it spreads only
 * colours that are already there.
 */
#include "tools/packer/PathData.h"

#include "engine/base/text/Text.h"

#include <algorithm>
#include <cmath>

namespace {

// How much of the height a slanted corner takes from the width.
const float slant = 1 / std::sqrt(3.0f);

// Eats the text from the front. It holds only a view, so the text must outlive it.
class PathReader
{
public:
    explicit PathReader(std::string_view data) : data(data) {}

    // The point carries over from one command to the next, so H changes only x and V only y: "M0
    // 0H4V2Z" gives (0,0), (4,0), (4,2). Numbers are absolute, and each point needs its own
    // letter: in "L1 2 3 4" the 3 is taken for a command and fails.
    Result<Loops> Read()
    {
        Loops loops;
        Vec2f at;
        while (SkipTo())
        {
            const char command = data.front();
            data.remove_prefix(1);
            // Nothing to add, since Cover joins the last point of a loop to its first.
            if (command == 'Z')
                continue;
            const bool isLine = command == 'L' || command == 'M';
            if (!isLine && command != 'H' && command != 'V')
                return Error{std::string("\"") + command + "\" is none of M, L, H, V and Z"};
            if ((isLine || command == 'H') && !TakeNumber(at.x))
                return Error{std::string("a number is missing after ") + command};
            if ((isLine || command == 'V') && !TakeNumber(at.y))
                return Error{std::string("a number is missing after ") + command};
            if (command == 'M')
                loops.emplace_back();
            if (loops.empty())
                return Error{"a path must begin with M"};
            loops.back().push_back(at);
        }
        return loops;
    }

private:
    bool SkipTo()
    {
        data.remove_prefix(std::min(data.find_first_not_of(" ,\n"), data.size()));
        return !data.empty();
    }
    bool TakeNumber(float& number)
    {
        SkipTo();
        // Digits, points and minus signs in a row are read as one number, so neighbours need a
        // space, comma or newline between them.
        const size_t end = std::min(data.find_first_not_of("0123456789.-"), data.size());
        const auto read = Text::ParseNumber(data.substr(0, end));
        data.remove_prefix(end);
        if (read)
            number = float(*read);
        return bool(read);
    }

    std::string_view data;
};

std::vector<Vec2f> CutLoop(Vec2f low, Vec2f high, float cut)
{
    // A cut of 6 takes about 3.46 from the width. With a cut of 0 the corners fall together in
    // pairs and leave a plain box.
    const float side = cut * slant;
    return {{low.x + side, low.y},   {high.x - side, low.y}, {high.x, low.y + cut}, {high.x, high.y - cut},
            {high.x - side, high.y}, {low.x + side, high.y}, {low.x, high.y - cut}, {low.x, low.y + cut}};
}

// Adds the covered part of each pixel in one thin row.
void Cover(std::vector<float>& row, const Loops& loops, float y, Vec2i corner, float scale, float weight)
{
    std::vector<float> crossings;
    for (const std::vector<Vec2f>& loop : loops)
        for (size_t i = 0; i < loop.size(); i++)
        {
            // A corner exactly on the line counts for only one of two sides that pass through it,
            // which keeps the crossings even. Level sides never pass the test, so the division is
            // never by zero.
            const Vec2f a = loop[i];
            const Vec2f b = loop[(i + 1) % loop.size()];
            if ((a.y <= y) != (b.y <= y))
                crossings.push_back((a.x + (b.x - a.x) * (y - a.y) / (b.y - a.y)) * scale + float(corner.x));
        }
    std::ranges::sort(crossings);
    // Sorted crossings pair up as entry and exit over all loops together, which leaves a loop
    // within a loop empty.
    for (size_t i = 0; i + 1 < crossings.size(); i += 2)
    {
        const float from = std::max(crossings[i], 0.0f);
        const float to = std::min(crossings[i + 1], float(row.size()));
        // A span from 2.25 to 4.5 adds 0.75, 1 and 0.5 of the weight to pixels 2, 3 and 4.
        for (int x = int(from); float(x) < to; x++)
            row[size_t(x)] += weight * (std::min(to, float(x + 1)) - std::max(from, float(x)));
    }
}

Color Unpack(uint32_t pixel)
{
    return {float(pixel & 255) / 255, float(pixel >> 8 & 255) / 255, float(pixel >> 16 & 255) / 255,
            float(pixel >> 24) / 255};
}

uint32_t Pack(Color color)
{
    // Adding a half rounds to the nearest byte; the clamp keeps the result from spilling into the
    // next channel.
    const auto byte = [](float value) { return uint32_t(std::clamp(value * 255 + 0.5f, 0.0f, 255.0f)); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

uint32_t Over(uint32_t below, Color color)
{
    const Color old = Unpack(below);
    const float alpha = color.a + old.a * (1 - color.a);
    // Colours are not multiplied by their alpha, so mix divides by the joint alpha, which must not
    // be zero.
    if (alpha <= 0)
        return below;
    const auto mix = [&](float a, float b) { return (a * color.a + b * old.a * (1 - color.a)) / alpha; };
    return Pack({mix(color.r, old.r), mix(color.g, old.g), mix(color.b, old.b), alpha});
}

}

Result<Loops> ReadPathData(std::string_view data)
{
    return PathReader(data).Read();
}

Loops CutBox(Vec2f size, float cut, float edge)
{
    Loops loops = {CutLoop({}, size, cut)};
    // The slanted sides keep the same distance as the others.
    const float inner = std::max(cut - edge * (std::sqrt(3.0f) - 1), 0.0f);
    // The second loop makes the middle lie inside two loops, hence empty. For a cut of 10 and an
    // edge of 2 its own cut is about 8.54.
    if (edge > 0)
        loops.push_back(CutLoop({edge, edge}, size - Vec2f{edge, edge}, inner));
    return loops;
}

void Fill(Picture& picture, const Loops& loops, Vec2i corner, float pixelsPerUnit, Color color)
{
    constexpr int rows = 16;
    std::vector<float> covered(size_t(picture.width));
    for (int y = 0; y < picture.height; y++)
    {
        std::ranges::fill(covered, 0.0f);
        for (int i = 0; i < rows; i++)
        {
            // Samples the middle of each of 16 thin rows. Their shares are summed before blending,
            // so the colour is laid over a pixel only once.
            const float place = float(y - corner.y) + (float(i) + 0.5f) / rows;
            Cover(covered, loops, place / pixelsPerUnit, corner, pixelsPerUnit, 1.0f / rows);
        }
        uint32_t* pixels = &picture.pixels[size_t(picture.height - 1 - y) * size_t(picture.width)];
        for (size_t x = 0; x < covered.size(); x++)
            if (covered[x] > 0)
                pixels[x] =
                    Over(pixels[x], {color.r, color.g, color.b, color.a * std::min(covered[x], 1.0f)});
    }
}

void SpreadColours(Picture& picture)
{
    constexpr int reach = 4;
    constexpr uint32_t rgb = 0xFFFFFF;
    std::vector<bool> known(picture.pixels.size());
    for (size_t i = 0; i < known.size(); i++)
        known[i] = picture.pixels[i] >> 24 > 0;
    const int width = picture.width;
    for (int pass = 0; pass < reach; pass++)
    {
        // Reading from a copy lets the colours grow one pixel per pass. Otherwise a single pass
        // could carry a colour along a whole row.
        const std::vector<bool> before = known;
        for (int i = 0; i < int(known.size()); i++)
            for (const int next : {i - 1, i + 1, i - width, i + width})
                if (!known[size_t(i)] && next >= 0 && next < int(known.size()) && before[size_t(next)])
                {
                    // The alpha stays zero, so the pixel remains clear.
                    picture.pixels[size_t(i)] = picture.pixels[size_t(next)] & rgb;
                    known[size_t(i)] = true;
                }
    }
}

/*
 * Builds a sentence with links and makes them visible and pressable. ShowText puts the words of
 * the links into the sentence and notes which characters they take up; OnTextMesh colours and
 * underlines those characters, and OnClick looks for the pressed one among them. Both rely on
 * ranges that match the label's text, so ShowText sets the two together.
 */
#include "framework/ui/texts/LinkTextHelper.h"

#include "engine/base/text/Text.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/texts/Underline.h"

namespace Qel {

const FieldTable& LinkTextHelper::Link::Fields()
{
    // first and end are left out, since ShowText works them out.
    static const FieldTable table =
        FieldTable::Of<Link>("Link")
            .Add("text", &Link::text, "Key of its words in the group \"language\"")
            .Add("eventKey", &Link::eventKey, "Reported when it is pressed");
    return table;
}

const FieldTable& LinkTextHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<LinkTextHelper>("LinkTextHelper")
            .Base<NodeHelper>()
            .Add("text", &LinkTextHelper::text, "Key of the sentence, in which {0}, {1} ... are the links")
            .Add("links", &LinkTextHelper::links, "The links, in the order of the sentence")
            .Add("color", &LinkTextHelper::color, "Colour of the links");
    return table;
}

void LinkTextHelper::SetData(const Json& object)
{
    if (language.HasChanged())
        ShowText();
    NodeHelper::SetData(object);
}

void LinkTextHelper::ShowText()
{
    std::string sentence = LookUp(text, TextGroup::Language);
    for (size_t i = 0; i < links.size(); i++)
    {
        const std::string place = ::Format("{{0}}", i);
        const size_t found = sentence.find(place);
        if (found == sentence.npos)
            continue;
        const std::string words = LookUp(links[i].text, TextGroup::Language);
        // Counted in characters, not bytes, as the layout is indexed that way. "Read {0} now" with
        // the words "the rules" gives first 5 and end 5 + 9 = 14. A later link must stand further
        // right, or its words would shift this range.
        links[i].first = ::Text::PointCount(std::string_view(sentence).substr(0, found));
        links[i].end = links[i].first + ::Text::PointCount(words);
        sentence.replace(found, place.size(), words);
    }
    label.Get(*this).SetText(sentence);
}

void LinkTextHelper::OnTextMesh(std::vector<FlatVertex>& corners)
{
    constexpr float gap = 4;
    constexpr float thickness = 2;
    const ::Label& shown = label.Get(*this);
    const TextLayout& layout = shown.Layout();
    const Underline underline(shown, color);
    // With a baseline drop of 20 this is 24, so the line reaches from 24 to 26 below the
    // character's y.
    const float drop = layout.BaselineDrop(shown.GetFont()) + gap;
    for (const Link& link : links)
        for (size_t i = link.first; i < std::min(link.end, layout.VisibleCount()); i++)
        {
            // Six corners belong to a character: character 3 has 18 to 23.
            for (size_t k = 0; k < 6; k++)
                corners[i * 6 + k].color = PackColor(color);
            const TextLayout::Character& character = layout.Characters()[i];
            const TextLayout::Line& line = layout.Lines()[layout.LineOf(i)];
            // Not the space that a line was broken at.
            if (character.x + character.width / 2 > line.left + line.width)
                continue;
            const Vec2f left = {character.x, character.y - drop};
            underline.Add(corners, left, left + Vec2f{character.width, -thickness});
        }
}

void LinkTextHelper::OnClick(const PointerEvent& event)
{
    const Vec2f place = Object().FindOrAdd<::Rect>()->FromPixels(event.position);
    const TextLayout& layout = label.Get(*this).Layout();
    for (const Link& link : links)
        for (size_t i = link.first; i < std::min(link.end, layout.VisibleCount()); i++)
        {
            const TextLayout::Character& character = layout.Characters()[i];
            const float height = layout.Lines()[layout.LineOf(i)].height;
            // The right edge is left out, so that touching neighbours do not both match: at x 10
            // with a width of 8, 10 hits and 18 does not. The height is that of the whole line,
            // not of the glyph.
            if (place.x < character.x || place.x >= character.x + character.width || place.y > character.y ||
                place.y <= character.y - height)
                continue;
            // Set before Click, so that the press is reported under the key of this link.
            eventKey = link.eventKey;
            return NodeHelper::Click();
        }
}

}

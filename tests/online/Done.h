/*
 * Lets a test pass one object wherever a callback is wanted and read afterwards how often it was
 * called and with what. The conversions make a callback of the needed type that turns its argument
 * into Json and puts it into a state shared by pointer. Tests then ask Calls and Member, which
 * read that same state.
 */
#pragma once

#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "game/mapdata/wire/PositionInt.h"
#include "game/records/requests/Reply.h"

// Stands for a callback of any form, and keeps what it got as a document. Copies share it.
class Done
{
public:
    // Success stores the answer, failure the text "failed"; both count as a call.
    template <class T>
    operator project::core::Reply<T>() const
    {
        return {Keeper<T>(), [state = state] { state->Keep("failed"); }};
    }
    // The type is decayed so that callbacks taking T and const T& share one way of storing it.
    template <class T>
    operator std::function<void(T)>() const
    {
        return Keeper<std::decay_t<T>>();
    }
    operator std::function<void()>() const
    {
        return [state = state] { state->Keep(""); };
    }

    // For a callback with several arguments.
    void Keep(Json answer) const { state->Keep(std::move(answer)); }

    int Calls() const { return state->calls; }
    // The text at a path such as "0.master.nickName"; the empty path is the answer itself.
    std::string Member(std::string_view path) const
    {
        // For "0.master.nickName" the walk takes element 0 of an array, then two members by name.
        // A step into an array has to be a number, or std::stoi throws.
        Json node = state->answer;
        for (const std::string& step : Text::Split(path, '.'))
            if (!step.empty())
                node = node.IsArray() ? node[std::stoi(step)] : node[step];
        // Returns the whole answer with a missing path, so a failed comparison shows what did
        // arrive.
        return node.IsMissing() ? "nothing in " + state->answer.Write() : node.ToText();
    }

private:
    struct State
    {
        // Keeps the latest answer and counts every call, so a callback called twice can be told
        // from one called once.
        void Keep(Json value)
        {
            calls++;
            answer = std::move(value);
        }

        int calls = 0;
        Json answer;
    };

    // Arrays are unfolded at every depth, nil becomes null and other values become text. Bytes are
    // reduced to their number, as in "12 bytes".
    static Json Unfold(const Value& value)
    {
        if (value.GetKind() == Value::Kind::Bytes)
            return Format("{0} bytes", value.BytesView().size());
        if (!value.IsArray())
            return value.IsNil() ? Json(nullptr) : Json(value.ToText());
        const Json items = Json::Array();
        for (const Value& item : value.Items())
            items.Append(Unfold(item));
        return items;
    }

    using Position = std::optional<Qel::MapData::PositionInt>;
    // A cell becomes text such as "3,4", and an empty one null, so positions in the list are kept.
    static Json Unfold(const std::vector<Position>& cells)
    {
        const Json texts = Json::Array();
        for (const Position& cell : cells)
            texts.Append(cell ? Json(Format("{0},{1}", cell->X, cell->Y)) : Json(nullptr));
        return texts;
    }

    // The lambda holds its own pointer to the state, so the callback may run after this object is
    // gone. The branch is chosen at compile time, and a type without a branch of its own must
    // convert to Json.
    template <class T>
    std::function<void(const T&)> Keeper() const
    {
        return [state = state](const T& answer) {
            if constexpr (std::same_as<T, Vec2i>)
                state->Keep(Format("{0},{1}", answer.x, answer.y));
            else if constexpr (std::same_as<T, std::optional<std::string>>)
                state->Keep(answer ? Json(*answer) : nullptr);
            else if constexpr (std::same_as<T, std::optional<std::vector<Position>>>)
                state->Keep(answer ? Unfold(*answer) : Json(nullptr));
            else if constexpr (std::same_as<T, Value>)
                state->Keep(Unfold(answer));
            else
                state->Keep(answer);
        };
    }

    // Each new Done starts a state of its own; copying the pointer is what makes copies share it.
    std::shared_ptr<State> state = std::make_shared<State>();
};

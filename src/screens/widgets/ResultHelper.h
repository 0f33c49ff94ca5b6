/*
 * Declares a panel that binds a JSON object and spreads it over separate parts for the two players
 * and the verdict. The parts are references that may be left unset, since binding checks them one
 * by one.
 */
#pragma once

#include "engine/view/audio/AudioClip.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/ui/lists/RepeatHelper.h"
#include "framework/ui/media/ShowModel.h"

// The result of a duel: both players with model, score and finds, and the verdict.
class ResultHelper : public Qel::NodeHelper
{
public:
    static const FieldTable& Fields();

    void Back();

    Ref<SceneObject> show;
    Ref<ShowModel> self;
    Ref<ShowModel> other;
    Ref<SceneObject> win;
    Ref<SceneObject> lose;
    Ref<Label> text;
    Ref<Label> selfName;
    Ref<Label> selfScore;
    Ref<Label> otherName;
    Ref<Label> otherScore;
    Ref<Qel::RepeatHelper> selfRepeat;
    Ref<Qel::RepeatHelper> otherRepeat;
    Ref<AudioClip> clip;

protected:
    Qel::BindDataType bindDataType() const override { return Qel::BindDataType::Object; }
    void BindObject(const Json& result) override;
};

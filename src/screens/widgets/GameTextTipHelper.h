/*
 * Declares a node that binds a string and remembers the last one it accepted, to tell a new text
 * from a repeated one.
 */
#pragma once

#include "framework/ui/NodeHelper.h"
#include "framework/ui/motion/AnimationManagerHelper.h"

// Plays its tweens whenever it gets another text.
class GameTextTipHelper : public Qel::NodeHelper
{
public:
    static const FieldTable& Fields();

    Ref<Qel::AnimationManagerHelper> animation;

protected:
    Qel::BindDataType bindDataType() const override { return Qel::BindDataType::String; }
    void BindText(std::string_view text) override;

private:
    std::string shown;
};

#pragma once

#include "engine/base/calls/Signal.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

class Rect;

namespace Qel {

// Shows a bubble at the pointer while its value is true. A click anywhere on it reports Close.
class TipsHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void Close() { Emit(UIEvent::Close); }
    void OnStart() override;

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override;

private:
    Ref<Rect> tipsItem;

    Connection clicked;
    NeededSettings needed;
};

// Asks for a tip when it is clicked: reports a change with "title" and "desc".
class TipsItemHelp : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void Show();
    void OnStart() override;

protected:
    BindDataType bindDataType() const override { return BindDataType::All; }
    void BindObject(const Json& object) override { SetChildData(object); }

private:
    std::string localTitle;
    std::string localDesc;

    Connection clicked;
};

}

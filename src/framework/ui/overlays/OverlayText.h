#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"

#include <span>
#include <string>

namespace Qel {

class OverlayItem;

// A text or picture that floats on an overlay item for a moment. Get one from
// OverlayService::ApplyOverlayText; it returns itself when it ends.
class OverlayText : public Component
{
public:
    static const FieldTable& Fields();

    void Play(std::string_view t) { OnPlay(t); }
    // Shows the absolute value. On an item that is not shown, the text returns at once.
    void Play(int32_t value);
    // Each replaces the one before.
    void Play(std::span<const int32_t> values);
    void Close();

    Ref<OverlayItem> item;
    std::string type;

protected:
    virtual void OnPlay(std::string_view /*t*/) {}
    // Cancels whatever would end it later.
    virtual void OnReturn() {}

private:
    friend class OverlayService;

    bool returned = false;
};

}

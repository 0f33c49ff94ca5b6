/*
 * Declares a label text chosen from a list of ages, where an entry holds until the next one's age
 * is reached.
 */
#pragma once

#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Label;

namespace Qel {

// Says in words how long ago a moment was.
class TimeHelper : public NodeHelper
{
public:
    struct ShowTimeItem
    {
        static const FieldTable& Fields();

        // Not compared for the first entry, which also serves ages below its own.
        int32_t second = 0;
        std::string text;
    };

    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Int; }
    void BindInt(int32_t value) override;

private:
    bool online = false;
    // Has an effect only while "online" is set.
    bool local = false;
    std::vector<ShowTimeItem> list;

    Beside<Label> label;
};

}

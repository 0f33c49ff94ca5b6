/*
 * Declares a label helper for two counts, with settings for where they are read, how they are
 * compared and whether the template is translated.
 */
#pragma once

#include "engine/base/maths/Color.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Label;

namespace Qel {

// Two counts in a template that their comparison chooses.
class TotalNumHelper : public NodeHelper
{
public:
    // The first count stands on the left: Greater holds for 5 against 3.
    enum class CompareType : int32_t
    {
        None = 0,
        Zero = 1, // the first is not 0
        Equal = 2,
        UnEqual = 3,
        GreaterOrEqual = 4,
        LessOrEqual = 5,
        Greater = 6,
        Less = 7
    };

    static const FieldTable& Fields();

    void SetColor(Color color);

protected:
    BindDataType bindDataType() const override { return dataType; }
    void BindObject(const Json& object) override;

private:
    // Chooses only; translating and filling in are left to BindObject.
    const std::string& GetTemplate(int32_t number, int32_t total) const;

    std::string numKey;
    std::string numTotalKey;
    SelectKey numDataKey;
    SelectKey numTotalDataKey;
    CompareType compareType = CompareType::None;
    std::string format;
    std::string successFormat;
    std::string failFormat;
    bool local = false;
    bool online = false;
    // On by default, so numKey and numTotalKey are used and the two paths are ignored until it is
    // switched off.
    bool attr = true;
    BindDataType dataType = BindDataType::Object;

    Beside<::Label> label;
};
std::span<const EnumName> NamesOf(TotalNumHelper::CompareType);

}

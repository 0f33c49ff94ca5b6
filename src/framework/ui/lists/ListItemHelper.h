#pragma once

#include "framework/ui/lists/ItemButton.h"

namespace Qel {

// An item that shows whether it is the chosen one.
class ListItemHelper : public ItemButton
{
public:
    static const FieldTable& Fields();

    void SetData(const Json& object) override;
    void SetSelect(bool selected);

private:
    SelectKey selectKey;
    std::vector<Ref<NodeHelper>> selectList;
};

}

#pragma once

#include "framework/ui/lists/ItemButton.h"

namespace Qel {

// A fixed slot: one face while there is something in it, another while it is empty.
class MultipleItemHelper : public ItemButton
{
public:
    static const FieldTable& Fields();

protected:
    void Init() override;
    void BindBool(bool isFilled) override;

private:
    Ref<NodeHelper> show;
    Ref<NodeHelper> hide;
    bool fix = false;
};

}

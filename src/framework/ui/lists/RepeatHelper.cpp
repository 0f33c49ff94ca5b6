/*
 * Keeps a pool of copies under its own object and matches the active ones to a number. Copies are
 * added when the number outgrows the pool and only switched off when it falls.
 */
#include "framework/ui/lists/RepeatHelper.h"

#include "engine/tree/templates/ObjectCopy.h"
#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& RepeatHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RepeatHelper>("RepeatHelper")
            .Base<NodeHelper>()
            .Add("item", &RepeatHelper::item, "What is copied")
            .Add("number", &RepeatHelper::number, "The number that stands for what is there at first");
    return table;
}

void RepeatHelper::BindInt(int32_t value)
{
    if (value == number)
        return;
    number = value;
    // After 3 and then 1, the list still holds three copies with two off; a following 2 makes
    // none. Comparing as int64_t keeps a negative value from turning into a huge unsigned one, so
    // it hides all copies.
    while (int64_t(list.size()) < value)
        list.push_back(Instantiate(Required(item, "item"), &Object()));
    for (size_t i = 0; i < list.size(); i++)
        if (list[i])
            list[i]->SetActive(int64_t(i) < value);
}

}

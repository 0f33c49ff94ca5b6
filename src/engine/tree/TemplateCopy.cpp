/*
 * Fills its object at creation with a copy of the source template's root; without a source it adds
 * nothing.
 */
#include "engine/tree/TemplateCopy.h"

#include "engine/tree/ObjectCopy.h"

const FieldTable& TemplateCopy::Fields()
{
    static const FieldTable table = FieldTable::Of<TemplateCopy>("TemplateCopy")
                                        .Add("source", &TemplateCopy::source, "The template to show here");
    return table;
}

void TemplateCopy::OnCreate()
{
    if (source)
        Instantiate(source->Root(), &Object());
}

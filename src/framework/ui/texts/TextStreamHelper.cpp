/*
 * Builds the field table of a streaming text, adding no fields to its base's.
 */
#include "framework/ui/texts/TextStreamHelper.h"

const FieldTable& Qel::TextStreamHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<TextStreamHelper>("TextStreamHelper").Base<TextHelper>();
    return table;
}

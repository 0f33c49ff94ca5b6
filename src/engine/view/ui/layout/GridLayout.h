#pragma once

#include "engine/view/ui/layout/LayoutGroup.h"

// Children in equal cells, row by row from the top left, as many in a row as fit.
class GridLayout final : public LayoutGroup
{
public:
    static const FieldTable& Fields();

    Vec2f CellSize() const { return cellSize; }
    void SetCellSize(Vec2f value);
    Vec2f Spacing() const { return spacing; }
    void SetSpacing(Vec2f value);

    Vec2f PreferredSize() const override;
    void Arrange() override;

private:
    int Columns() const;

    Vec2f cellSize = {100, 100};
    Vec2f spacing;
    int32_t columns = 0;
};

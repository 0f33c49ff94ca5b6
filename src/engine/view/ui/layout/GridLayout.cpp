/*
 * Puts children into equal cells, row by row from the upper left. Columns settles how many stand
 * side by side, PreferredSize derives the needed space from that, and Arrange uses both to place
 * each child. Setters only store their value and request a new arrangement.
 */
#include "engine/view/ui/layout/GridLayout.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Rounding.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/layout/Rect.h"

#include <algorithm>

const FieldTable& GridLayout::Fields()
{
    static const FieldTable table =
        FieldTable::Of<GridLayout>("GridLayout")
            .Base<LayoutGroup>()
            .Add("cellSize", &GridLayout::cellSize, "Width and height that every child gets")
            .Add("spacing", &GridLayout::spacing, "What stays free between columns and between rows")
            .Add("columns", &GridLayout::columns, "Children in a row; 0 for as many as fit");
    return table;
}

void GridLayout::SetCellSize(Vec2f value)
{
    cellSize = value;
    Request();
}

void GridLayout::SetSpacing(Vec2f value)
{
    spacing = value;
    Request();
}

int GridLayout::Columns() const
{
    if (columns > 0)
        return columns;
    const Rect* rect = Object().Find<Rect>();
    const float room = (rect ? rect->Width() : 0) - Padding().x - Padding().z;
    // A row has one gap less than it has cells, so one spacing is added to the room: 320 with
    // cells of 100 and gaps of 10 gives 330 / 110, three columns. The result is at least 1, which
    // keeps the divisions by it valid.
    const float step = cellSize.x + spacing.x;
    // A hair more room, so that cells computed to fill the width exactly do fit.
    return step > 0 ? std::clamp(TruncToInt32((room + spacing.x + 0.01f) / step), 1, 10000) : 1;
}

Vec2f GridLayout::PreferredSize() const
{
    const int count = int(Children().size());
    const int across = std::min(Columns(), count);
    // Rounds up: 7 children in 3 columns need 3 rows, and no children need none.
    const int rows = (count + Columns() - 1) / Columns();
    const Vec4f free = Padding();
    return {free.x + free.z + float(across) * cellSize.x + float(std::max(across - 1, 0)) * spacing.x,
            free.y + free.w + float(rows) * cellSize.y + float(std::max(rows - 1, 0)) * spacing.y};
}

void GridLayout::Arrange()
{
    const Vec2f needed = PreferredSize();
    const Vec2f start = Start(needed);
    // Upper edge of the cells: the start lies at their lower left, and the needed height without
    // its padding is added.
    const float top = start.y + needed.y - Padding().y - Padding().w;
    const int across = Columns();
    int index = 0;
    for (Rect* child : Children())
    {
        const float column = float(index % across);
        const float row = float(index / across);
        child->SetSize(cellSize);
        // The corner is the lower left one, hence one cell height below the top. With 3 columns,
        // index 4 is column 1 of row 1; for a top of 200, cells of 50 and gaps of 10 its y is 90.
        child->MoveCornerTo(
            {start.x + column * (cellSize.x + spacing.x), top - cellSize.y - row * (cellSize.y + spacing.y)});
        index++;
    }
}

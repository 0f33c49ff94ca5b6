#pragma once

#include "engine/base/maths/Color.h"
#include "engine/base/maths/Vectors.h"
#include "engine/tree/Component.h"

class FieldTable;
class Sprite;

namespace Qel::MapData::Strategy {
struct Direct;
}

// The marker of a skill that is being dragged onto the map. It only shows; the caller decides what is a valid
// target.
class DragSelect : public Component
{
public:
    static constexpr Vec2i noCell = {999, 999};

    static const FieldTable& Fields();
    // None if there is no such icon.
    static Sprite* IconOf(const Qel::MapData::Strategy::Direct& direct);

    Ref<SceneObject> tag;
    Vec3f tagOffset;
    Ref<SceneObject> effect;
    Vec3f effectOffset;
    Ref<SceneObject> image;
    Vec3f spriteOffset;
    Ref<SceneObject> ring;
    Color selectColor = FromHex(0xFFC24A);
    Color unSelectColor = FromHex(0xC6BEDF);
    Color spriteSelectColor;
    Color spriteUnSelectColor = {1, 1, 1, 0.6f};
    // The caller writes the target's cell here after each move.
    Vec2i selectP = noCell;

    void Ready();
    void SetSprite(Sprite* sprite) const;
    void SetDirect(const Qel::MapData::Strategy::Direct& direct) const { SetSprite(IconOf(direct)); }
    void Select(bool check, Vec3f p);
    bool IsSelect() const { return select; }
    void Cancel();

private:
    void ShowParts(bool placed) const;

    bool select = false;
};

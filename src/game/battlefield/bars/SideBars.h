#pragma once

#include "game/battlefield/bars/Bar.h"

class Sprite;

namespace Qel {
class NodeHelper;
}

// The emblem of a group or else of a side, with a level.
class IconBar : public Bar
{
public:
    static const FieldTable& Fields();

    Ref<Sprite> red;
    Ref<Sprite> green;
    Ref<Sprite> blue;
    Ref<Sprite> royal;
    Ref<Sprite> dark;
    Ref<Sprite> redTeam;
    Ref<Sprite> blueTeam;
    Ref<Image> icon;
    Ref<Label> level;

    void Set(Identity i, Group g, Relation r) const;
    // None hides the icon.
    void ShowSprite(Sprite* img) const;
    // Level 0 shows as 1.
    void SetLevel(int32_t l) const;
};

// An icon on the colour of its side, which can be selected.
class SideBar : public Bar
{
public:
    static const FieldTable& Fields();

    Color red = FromHex(0xFF7A6B);
    Color green = FromHex(0x4FE3A1);
    Color blue = FromHex(0x7AB4FF);
    Color none = FromHex(0xD8D0E4);
    Ref<Image> iconBg;
    Ref<Image> selectBg;
    Color selectColor = FromHex(0x4FE3A1);
    Color unSelectColor = FromHex(0x574E85);

    void Set(Identity i, Group g, Relation r) const;
    void Select() const;
    void Cancel() const;
};

class PlayerBar : public SideBar
{
public:
    static const FieldTable& Fields();

    Ref<SceneObject> robotIcon;

    void Init() const { Cancel(); }
    void SetRelation(Identity i, Group g, Relation r) const { Set(i, g, r); }
    void SetRobot(bool b) const { robotIcon->SetActive(b); }
};

class SimpleIconBar : public SideBar
{
public:
    static const FieldTable& Fields();

    Ref<Qel::NodeHelper> helper;

    void Init(std::string_view key) const;
};

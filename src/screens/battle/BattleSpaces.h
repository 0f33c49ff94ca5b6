#pragma once

#include "screens/battle/CoreUISpace.h"

// The offline battle starts itself: it builds its page, then the selected challenge map and the local match.
class SingleSpace final : public CoreUISpace
{
public:
    static const FieldTable& Fields();

    void OnConnect() override;

protected:
    void InitBefore() override;
    void InitAfter() override;

private:
    void ShowKeep() const;
};

// The online battles get their pages by name, and a plugin of the scene starts their game space.
class OnlineBattleSpace : public CoreUISpace
{
public:
    // The hub explains it, and does not send the player there again.
    void MapLost() override;

protected:
    void InitAfter() override;
};

class PVESpace final : public OnlineBattleSpace
{
public:
    static const FieldTable& Fields();
};

class PVPSpace final : public OnlineBattleSpace
{
public:
    static const FieldTable& Fields();
};

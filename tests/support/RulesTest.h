#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/files/Resources.h"
#include "engine/tree/Frame.h"
#include "game/rules/abilities/AbilityCenter.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Area.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"
#include "tests/support/Rows.h"

#include <gmock/gmock.h>

namespace Qel::MapData::Strategy {

// The packed content is open, and the clock stands still until Wait.
class PackedContentTest : public testing::Test
{
protected:
    PackedContentTest()
    {
        ::Log::SetConsole(false);
        Frame::Start();
        Clock::SetStep(1);
        Clock::BeginFrame();
        Resources::CloseAll();
        Resources::Open(*Pack::Open(BUILD_FOLDER "/packaged/resources.pack"));
    }
    ~PackedContentTest() override
    {
        Frame::Finish();
        Resources::CloseAll();
        Clock::SetStep(0);
        ::Log::SetConsole(true);
    }

    static void Wait(int seconds)
    {
        for (int i = 0; i < seconds; i++)
            Clock::BeginFrame();
    }
    // In place of the game's table, from rows by position.
    static void SetTable(std::string_view name, std::string_view rows)
    {
        DefineManager::single().SetTable(name, Rows(rows));
    }
};

// The game's tables are loaded too.
class RulesTest : public PackedContentTest
{
protected:
    RulesTest() { DefineManager::single().LoadResourcesInAsset(); }
};

}

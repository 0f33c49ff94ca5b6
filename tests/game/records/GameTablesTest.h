#pragma once

#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "framework/core/stores/CacheTools.h"
#include "game/rules/tables/DefineManager.h"
#include "tests/game/records/RecordTest.h"
#include "tests/support/TestFolder.h"

// With the game's packed content and design tables, and an empty store.
class GameTablesTest : public RecordTest
{
protected:
    GameTablesTest()
    {
        Folders::SetData(data.Path());
        Qel::CacheTools::LoadData();
        Resources::CloseAll();
        Resources::Open(*Pack::Open(BUILD_FOLDER "/packaged/resources.pack"));
        Qel::MapData::Strategy::DefineManager::single().LoadResourcesInAsset();
    }
    ~GameTablesTest() override { Resources::CloseAll(); }

    const TestFolder data;
};

/*
 * Gives each test freshly loaded design tables from the packed resources and closes the packs
 * afterwards.
 */
#pragma once

#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "framework/core/stores/CacheTools.h"
#include "game/rules/tables/DefineManager.h"
#include "tests/game/records/RecordTest.h"
#include "tests/support/TestFolder.h"

// With the game's packed content, the design tables that the profile reads, and an empty store.
class GameTablesTest : public RecordTest
{
protected:
    GameTablesTest()
    {
        // Has to come before LoadData, so that the store is read from the empty folder.
        Folders::SetData(data.Path());
        Qel::CacheTools::LoadData();
        // Packs left open earlier could otherwise answer the lookups below.
        Resources::CloseAll();
        Resources::Open(*Pack::Open(BUILD_FOLDER "/packaged/resources.pack"));
        auto& tables = Qel::MapData::Strategy::DefineManager::single();
        for (const char* name : {"relationGroup", "config", "character"})
            tables.LoadResource(name, Resources::Find(name, AssetKind::Text).value());
        // The table and its resource have different names, so the loop cannot load it.
        tables.LoadResource("challengeMap", Resources::Find("mapChallenge", AssetKind::Text).value());
    }
    ~GameTablesTest() override { Resources::CloseAll(); }

    const TestFolder data;
};

/*
 * Replaces whatever resources are open with a pack built in memory from the given entries, and
 * closes all resources at its end.
 */
#pragma once

#include "engine/base/files/Resources.h"

#include <utility>

// Packaged resources for one test.
class TestAssets
{
public:
    explicit TestAssets(std::vector<PackEntry> entries)
    {
        Resources::CloseAll();
        Resources::Open(*Pack::FromBytes(Pack::Write(std::move(entries)), "test"));
    }
    ~TestAssets() { Resources::CloseAll(); }
    TestAssets(const TestAssets&) = delete;
    TestAssets& operator=(const TestAssets&) = delete;
};

#pragma once

#include <string>

// Keeps other processes out of a folder that only one can use at a time. It ends with its owner, also when
// that is killed.
class FolderLock
{
public:
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    // Whether another process has it. A folder that cannot be locked, as on some network drives, is free.
    bool IsTaken() const { return isTaken; }

private:
    int folder = -1;
    bool isTaken = false;
};

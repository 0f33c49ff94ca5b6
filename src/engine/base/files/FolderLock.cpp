/*
 * Takes a lock on the folder itself without waiting, and holds it as long as the descriptor is
 * open.
 */
#include "engine/base/files/FolderLock.h"

#include "engine/base/files/Files.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <tuple>
#include <unistd.h>

FolderLock::FolderLock(const std::string& path)
{
    // The failure shows when it is opened.
    std::ignore = Files::MakeFolders(path);
    folder = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // Only EWOULDBLOCK means that another holder has the lock; other failures leave the folder
    // free to use.
    isTaken = folder >= 0 && flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

FolderLock::~FolderLock()
{
    if (folder >= 0)
        close(folder);
}

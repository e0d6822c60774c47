#pragma once

#include <filesystem>

namespace Engine {

// The right to write into a folder, which one running program has at a time: two would overwrite each other's files. It
// ends with the object, and also when the program is killed.
class FolderLock {
public:
    // Makes the folder if it is missing. Doesn't wait.
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    // Another program had it first.
    bool IsTaken() const { return isTaken_; }

private:
    int folder_;
    bool isTaken_;
};

}  // namespace Engine

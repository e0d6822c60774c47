#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Whole files, and where they lie. Whatever the client keeps goes through WriteWhole, so that a crash or a full disk
// leaves the old file or the new one, never a part of one.
class Files {
public:
    // Nothing when the file is missing or can't be read to its end.
    static std::optional<std::string> ReadWhole(const std::filesystem::path& path);
    // Writes beside the file, flushes, renames, flushes the folder. Makes missing folders. False leaves the old file.
    static bool WriteWhole(const std::filesystem::path& path, std::string_view bytes);
    // The same without the flushes, which take most of the time. Only for what can be fetched again and tells by itself
    // whether it is whole: after a power failure it may not be.
    static bool WriteCache(const std::filesystem::path& path, std::string_view bytes);
    // Like WriteWhole, for a file that only the player may read, in a folder that only the player may enter.
    static bool WritePrivate(const std::filesystem::path& path, std::string_view bytes);

    // Removes from the player's folders what was half written when the game was killed. Only for who alone writes
    // there.
    static void RemoveUnfinished();

    // A name from outside, made into a path below `folder`; nothing when it is absolute, empty or leads out of it.
    static std::optional<std::filesystem::path> Below(const std::filesystem::path& folder, std::string_view name);

    // The player's own folders (the desktop's standard ones); SetRoot puts all three below one folder, for tests and
    // for systems that give each application a folder of its own. Files in the temporary folder outlive the run, too,
    // but anyone may delete them in between.
    static std::filesystem::path DataFolder();
    static std::filesystem::path CacheFolder();
    static std::filesystem::path TemporaryFolder();
    static void SetRoot(const std::filesystem::path& root);
    // What was delivered with the client: templates, texts, pictures. An installed client has it in share/orikotoba, a
    // client that is being developed in the source tree.
    static std::filesystem::path ContentFolder();
    static void SetContentFolder(const std::filesystem::path& folder);
};

}  // namespace Engine

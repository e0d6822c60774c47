#include "engine/base/Files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <utility>

#include "engine/base/Log.h"

namespace fs = std::filesystem;

namespace Engine {

namespace {

constexpr const char* kApplication = "orikotoba";

fs::path root;
fs::path contentFolder;

// An open file that closes itself.
class File {
public:
    File(const fs::path& path, int flags, mode_t mode = 0) : number_(open(path.c_str(), flags | O_CLOEXEC, mode)) {}
    File(const File&) = delete;
    File& operator=(const File&) = delete;
    ~File() { Close(); }

    explicit operator bool() const { return number_ >= 0; }
    int Number() const { return number_; }
    bool Flush() const { return fsync(number_) == 0; }
    bool Close() {
        const int number = std::exchange(number_, -1);
        return number < 0 || close(number) == 0;
    }

private:
    int number_;
};

bool WriteAll(const File& file, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(file.Number(), bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        bytes.remove_prefix(static_cast<size_t>(written));
    }
    return true;
}

// Told even by the released game, where nobody would find the cause otherwise. False, for the caller to return.
bool ReportUnwritten(const fs::path& path, int fault) {
    Log::Fault("can't write " + path.string() + ": " + std::strerror(fault));
    return false;
}

bool Replace(const fs::path& path, std::string_view bytes, mode_t mode, bool isFlushed = true) {
    // A name of its own for each write, so that two threads or two running clients can't mix their bytes.
    static std::atomic<unsigned> count = 0;
    fs::path beside = path;
    beside += "." + std::to_string(getpid()) + "-" + std::to_string(++count) + ".new";

    unlink(beside.c_str());  // of a program that crashed and had the same number
    File file(beside, O_WRONLY | O_CREAT | O_EXCL, mode);
    if (!file) return ReportUnwritten(path, errno);
    const bool isWritten = WriteAll(file, bytes) && (!isFlushed || file.Flush());
    if (!isWritten || !file.Close() || rename(beside.c_str(), path.c_str()) != 0) {
        const int fault = errno;
        unlink(beside.c_str());
        return ReportUnwritten(path, fault);
    }
    if (!isFlushed) return true;
    // The new file is in place, whatever the folder's flush says: some file systems have none.
    const File folder(path.has_parent_path() ? path.parent_path() : fs::path("."), O_RDONLY | O_DIRECTORY);
    if (folder) folder.Flush();
    return true;
}

// Whether Replace gave the file its name, and hasn't come to rename it.
bool IsUnfinished(const fs::path& path) {
    const std::string number = path.stem().extension().string();
    return path.extension() == ".new" && number.size() > 1 && number.find_first_not_of("0123456789-", 1) == number.npos;
}

fs::path Home() {
    if (const char* home = std::getenv("HOME"); home && *home == '/') return home;
    const passwd* entry = getpwuid(getuid());
    return entry && entry->pw_dir ? entry->pw_dir : "/";
}

// One of the desktop's standard folders. Relative settings are to be ignored.
fs::path StandardFolder(const char* variable, const char* belowHome) {
    const char* set = std::getenv(variable);
    return (set && *set == '/' ? fs::path(set) : Home() / belowHome) / kApplication;
}

fs::path DeliveredContent() {
    std::error_code error;
    const fs::path program = fs::read_symlink("/proc/self/exe", error);
    const fs::path installed = program.parent_path().parent_path() / "share" / kApplication;
    if (!error && fs::is_directory(installed, error)) return installed;
    return fs::path(__FILE__).parent_path().parent_path().parent_path() / "content";
}

}  // namespace

std::optional<std::string> Files::ReadWhole(const fs::path& path) {
    const File file(path, O_RDONLY);
    struct stat status;
    if (!file || fstat(file.Number(), &status) != 0 || !S_ISREG(status.st_mode)) return std::nullopt;

    // One byte more than announced, which finds out whether the file has grown since.
    std::string bytes(static_cast<size_t>(status.st_size) + 1, '\0');
    for (size_t length = 0;;) {
        if (length == bytes.size()) bytes.resize(length * 2);
        const ssize_t got = read(file.Number(), bytes.data() + length, bytes.size() - length);
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) return std::nullopt;
        if (got == 0) {
            bytes.resize(length);
            return bytes;
        }
        length += static_cast<size_t>(got);
    }
}

bool Files::WriteWhole(const fs::path& path, std::string_view bytes) {
    std::error_code error;
    if (path.has_parent_path()) fs::create_directories(path.parent_path(), error);
    return Replace(path, bytes, 0666);
}

bool Files::WriteCache(const fs::path& path, std::string_view bytes) {
    std::error_code error;
    fs::create_directories(path.parent_path(), error);
    return Replace(path, bytes, 0666, /*isFlushed=*/false);
}

bool Files::WritePrivate(const fs::path& path, std::string_view bytes) {
    std::error_code error;
    const fs::path folder = path.parent_path();
    fs::create_directories(folder.parent_path(), error);
    if (mkdir(folder.c_str(), 0700) != 0 && (errno != EEXIST || chmod(folder.c_str(), 0700) != 0))
        return ReportUnwritten(path, errno);
    return Replace(path, bytes, 0600);
}

void Files::RemoveUnfinished() {
    for (const fs::path& folder : {DataFolder(), CacheFolder(), TemporaryFolder()}) {
        std::error_code error, ignored;
        for (fs::recursive_directory_iterator at(folder, error), end; !error && at != end; at.increment(error)) {
            if (IsUnfinished(at->path())) fs::remove(at->path(), ignored);
        }
    }
}

std::optional<fs::path> Files::Below(const fs::path& folder, std::string_view name) {
    if (name.find('\0') != std::string_view::npos) return std::nullopt;
    const fs::path inner = fs::path(name).lexically_normal();
    if (inner.empty() || inner.is_absolute() || inner == "." || *inner.begin() == "..") return std::nullopt;
    return folder / inner;
}

fs::path Files::DataFolder() { return root.empty() ? StandardFolder("XDG_DATA_HOME", ".local/share") : root / "data"; }

fs::path Files::CacheFolder() { return root.empty() ? StandardFolder("XDG_CACHE_HOME", ".cache") : root / "cache"; }

fs::path Files::TemporaryFolder() { return root.empty() ? CacheFolder() / "temporary" : root / "temporary"; }

void Files::SetRoot(const fs::path& newRoot) { root = newRoot; }

fs::path Files::ContentFolder() {
    if (contentFolder.empty()) contentFolder = DeliveredContent();
    return contentFolder;
}

void Files::SetContentFolder(const fs::path& folder) { contentFolder = folder; }

}  // namespace Engine

#pragma once

#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

struct zip;

namespace ZLKIT::Ab {

// A zip archive in memory: what a bundle and a bank of sounds are. Several threads may read from one.
class Archive {
public:
    // Nothing when the bytes are no whole archive.
    static std::shared_ptr<const Archive> Open(std::string bytes);
    ~Archive();

    // The files in it, in the archive's order.
    const std::vector<std::string>& Names() const { return names_; }
    // Nothing when there is no such file, or it is damaged.
    std::optional<std::string> Read(const std::string& name) const;

private:
    explicit Archive(std::string bytes) : bytes_(std::move(bytes)) {}

    const std::string bytes_;
    std::vector<std::string> names_;
    mutable std::mutex lock_;
    zip* zip_ = nullptr;
};

}  // namespace ZLKIT::Ab

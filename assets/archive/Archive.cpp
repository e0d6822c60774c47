#include "assets/archive/Archive.h"

#include <zip.h>

namespace ZLKIT::Ab {

namespace {

// No file of the game is larger; what claims to be is damaged, or made to fill the memory.
constexpr zip_uint64_t kLargestFile = 256u << 20;

}  // namespace

std::shared_ptr<const Archive> Archive::Open(std::string bytes) {
    std::shared_ptr<Archive> archive(new Archive(std::move(bytes)));
    zip_source_t* source =
        zip_source_buffer_create(archive->bytes_.data(), archive->bytes_.size(), /*freep=*/0, /*error=*/nullptr);
    if (!source) return nullptr;
    archive->zip_ = zip_open_from_source(source, ZIP_RDONLY | ZIP_CHECKCONS, nullptr);
    if (!archive->zip_) {
        zip_source_free(source);
        return nullptr;
    }
    const zip_int64_t count = zip_get_num_entries(archive->zip_, 0);
    for (zip_int64_t i = 0; i < count; ++i) {
        const char* name = zip_get_name(archive->zip_, static_cast<zip_uint64_t>(i), 0);
        archive->names_.emplace_back(name ? name : "");
    }
    return archive;
}

Archive::~Archive() {
    if (zip_) zip_discard(zip_);
}

std::optional<std::string> Archive::Read(const std::string& name) const {
    const std::lock_guard guard(lock_);
    zip_stat_t facts;
    if (zip_stat(zip_, name.c_str(), 0, &facts) != 0 || !(facts.valid & ZIP_STAT_SIZE) || facts.size > kLargestFile) {
        return std::nullopt;
    }
    zip_file_t* file = zip_fopen_index(zip_, facts.index, 0);
    if (!file) return std::nullopt;
    std::string bytes(facts.size, '\0');
    zip_int64_t length = zip_fread(file, bytes.data(), bytes.size());
    // The checksum is compared where the file's end is read.
    char beyond;
    if (length >= 0 && zip_fread(file, &beyond, 1) != 0) length = -1;
    zip_fclose(file);
    if (length != static_cast<zip_int64_t>(bytes.size())) return std::nullopt;
    return bytes;
}

}  // namespace ZLKIT::Ab

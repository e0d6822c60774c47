/*
 * Finds delivered files and keeps what was made from them on three shelves: texts, templates and
 * pictures with their sprites. The shelves and the list of missing paths have no lock and belong
 * to the main thread, while the functions that read files touch neither and may run on any thread.
 * A background load therefore has two halves: the Loader's thread reads, then a finishing function
 * puts the result on the shelf during the Input step of a frame and calls the ordinary load. Bytes
 * come from the content folder first and then from the added sources, whose list is guarded by its
 * own lock.
 */
#include "engine/assets/Resources.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <nlohmann/json.hpp>
#include <thread>
#include <unordered_map>
#include <unordered_set>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"

namespace Engine {

namespace {

using Json = nlohmann::ordered_json;

// A picture file with all that is cut from it.
struct Picture {
    TextureAsset texture;
    // The picture as one sprite, described by the top level of its JSON file. ReadPicture sets it
    // even when that JSON is damaged, so LoadSprite may return it unchecked.
    SpriteAsset whole;
    std::vector<SpriteAsset> parts;
};

// Shared by the main and the loading thread, so `all` and `lastId` may be touched only under
// `lock`. Sources are asked in the order in which they were added.
struct Sources {
    std::mutex lock;
    std::vector<std::pair<int, Resources::Source>> all;
    int lastId = 0;
};

Sources& AllSources() {
    // Never destroyed: the loading thread may still read while the program ends.
    static auto* sources = new Sources;
    return *sources;
}

// One kind of asset by path: how it is read, on any thread, and what was read so far, on the main one.
template <class T>
struct Shelf {
    using Asset = std::shared_ptr<const T>;

    // Must not touch `assets`, because the loading thread calls it. Null means that there is
    // nothing to load.
    Asset (*read)(const std::string& path);
    std::unordered_map<std::string, Asset> assets;

    // A failed read is not remembered, so the next call looks at the files again and can find one
    // that has appeared since.
    Asset Get(const std::string& path) {
        const auto known = assets.find(path);
        if (known != assets.end()) return known->second;
        Asset asset = read(path);
        if (asset) assets[path] = asset;
        return asset;
    }
};

// Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is returned.
std::string LastPart(const std::string& path) { return path.substr(path.rfind('/') + 1); }

// A table of texts that lies in the source tree in a file for each area of the game. Bundles hold it joined.
TextAsset JoinTexts(const std::string& path) {
    const auto folder = Files::Below(Files::ContentFolder(), "texts/" + path);
    // With an error code is_directory answers false instead of throwing for a path that does not
    // exist.
    std::error_code none;
    if (!folder || !std::filesystem::is_directory(*folder, none)) return nullptr;
    Json joined = Json::object();
    for (const auto& file : std::filesystem::directory_iterator(*folder)) {
        // Parsing without exceptions gives a discarded value for damaged text. That is no object,
        // so unreadable, damaged and wrongly shaped files end in the same fault, and the others
        // are still joined.
        const Json table = Json::parse(Files::ReadWhole(file.path()).value_or(""), nullptr, false);
        if (table.is_object()) {
            // The later file wins when two share a key, and directory_iterator promises no order,
            // so a key should stand in one file of the folder.
            joined.update(table);
        } else {
            Log::Fault(file.path().string() + " is no table of texts");
        }
    }
    return std::make_shared<const std::string>(joined.dump());
}

// A folder goes before a file of the same name. The empty ending comes first, so a path that
// already names its ending is found as it is.
TextAsset ReadText(const std::string& path) {
    if (auto joined = JoinTexts(path)) return joined;
    for (const char* ending : {"", ".json", ".txt", ".csv"}) {
        if (auto text = Resources::ReadBytes("texts/" + path + ending)) {
            return std::make_shared<const std::string>(std::move(*text));
        }
    }
    return nullptr;
}

// A file that is absent or cannot be parsed leads to the same way out: the class registered for
// the path, if there is one.
TemplateAsset ReadTemplate(const std::string& path) {
    const auto text = Resources::ReadBytes("templates/" + path + ".json");
    const TemplateAsset parsed = text ? Template::Parse(*text, path) : nullptr;
    return parsed ? parsed : Template::Automatic(path);
}

// Throws when the key holds something other than numbers; ReadPicture catches that and names the
// JSON file.
std::vector<float> NumbersOf(const Json& from, const char* key, std::vector<float> otherwise) {
    const auto found = from.find(key);
    return found == from.end() ? otherwise : found->get<std::vector<float>>();
}

// Throws for a rectangle outside the picture and for lists that are too short, because at() checks
// the index. The caller has to catch.
SpriteAsset CutSprite(const TextureAsset& texture, const std::string& name, const Json& part, const Json& sheet) {
    const auto width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
    const auto rect = NumbersOf(part, "rect", {0, 0, width, height});
    const auto border = NumbersOf(part, "border", {0, 0, 0, 0});
    const auto pivot = NumbersOf(part, "pivot", {0.5f, 0.5f});
    // Getting past this test means that at() has been called for all four numbers, so the plain
    // indexing below stays within the list.
    if (rect.at(0) < 0 || rect.at(1) < 0 || rect.at(0) + rect.at(2) > width || rect.at(1) + rect.at(3) > height) {
        throw std::out_of_range("\"" + name + "\" leaves the picture");
    }
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    sprite->texture = texture;
    // JSON counts y down from the upper edge, a sprite counts up from the lower one: in a picture
    // 100 high, a part with y 10 and height 20 starts at 100 - 10 - 20 = 70.
    sprite->rect = {rect[0], height - rect[1] - rect[3], rect[2], rect[3]};
    sprite->left = border.at(0);
    sprite->bottom = border.at(1);
    sprite->right = border.at(2);
    sprite->top = border.at(3);
    sprite->pivot = {pivot.at(0), pivot.at(1)};
    // The part's own value goes before the sheet's, and without either it is 1.
    sprite->pixelsPerUnit = part.value("pixelsPerUnit", sheet.value("pixelsPerUnit", 1.f));
    return sprite;
}

// Only a missing or damaged PNG makes this fail. A faulty JSON file is logged and the picture
// stays usable.
std::shared_ptr<const Picture> ReadPicture(const std::string& path) {
    const std::string file = "pictures/" + path;
    auto bytes = Resources::ReadBytes(file + ".png");
    if (!bytes) return nullptr;
    auto picture = std::make_shared<Picture>();
    picture->texture = Texture::FromPngInBackground(std::move(*bytes), path);
    if (!picture->texture) {
        Log::Fault("The picture \"" + path + "\" is damaged");
        return nullptr;
    }
    picture->texture->name = LastPart(path);
    Json sheet = Json::object();
    try {
        if (const auto text = Resources::ReadBytes(file + ".json")) sheet = Json::parse(*text);
        picture->texture->isSmooth = sheet.value("isSmooth", true);
        picture->whole = CutSprite(picture->texture, LastPart(path), sheet, sheet);
        // Kept in a variable because items() refers to the object that it walks over, and value()
        // returns a temporary.
        const Json parts = sheet.value("sprites", Json::object());
        for (const auto& [name, part] : parts.items()) {
            // A faulty part ends the loop: if the second of three leaves the picture, the first
            // stays and the third is not cut.
            picture->parts.push_back(CutSprite(picture->texture, name, part, sheet));
        }
    } catch (const std::exception& error) {
        Log::Fault(file + ".json: " + error.what());
        // The fault may have come before or during the cutting of the whole. Empty descriptions
        // make it the full picture with default values, which cannot leave its own bounds.
        if (!picture->whole)
            picture->whole = CutSprite(picture->texture, LastPart(path), Json::object(), Json::object());
    }
    return picture;
}

// The background jobs refer to these shelves by reference, which works because they live as long
// as the program's static objects do.
Shelf<std::string> texts{&ReadText, {}};
Shelf<Template> templates{&ReadTemplate, {}};
Shelf<Picture> pictures{&ReadPicture, {}};

std::unordered_set<std::string>& Missing() {
    static std::unordered_set<std::string> paths;
    return paths;
}

// insert tells whether the path is new, so a view that asks in every frame logs one fault.
// UnloadUnused clears the set and lets it be logged again.
void ReportMissing(const char* kind, const std::string& path) {
    if (Missing().insert(path).second) Log::Fault(std::string("There is no ") + kind + " \"" + path + "\"");
}

template <class T>
std::shared_ptr<const T> Load(Shelf<T>& shelf, const char* kind, const std::string& path) {
    auto asset = shelf.Get(path);
    if (!asset) ReportMissing(kind, path);
    return asset;
}

// Reads files on a thread of its own. Each job ends with a piece of work for the main thread, done between two frames.
class Loader {
public:
    using Finish = std::function<void()>;
    using Job = std::function<Finish()>;

    static Loader& Instance() {
        static Loader loader;
        return loader;
    }

    // The thread starts with the first job. It needs the lock before it can look at the queue, so
    // it waits until this method has let go.
    void Add(Job job) {
        const std::lock_guard guard(lock_);
        jobs_.push_back(std::move(job));
        ++pending_;
        if (!thread_.joinable()) thread_ = std::jthread([this](std::stop_token stop) { Run(stop); });
        changed_.notify_all();
    }

    // Waits until the reading is over, not until results are delivered: the finishing functions
    // are then in `done_` and run at the next FinishJobs.
    void Wait() {
        std::unique_lock guard(lock_);
        changed_.wait(guard, [this] { return pending_ == 0; });
    }

    // The list is swapped out so that the functions run without the lock; one that adds another
    // job would otherwise block itself. One thread and one queue keep them in the order in which
    // the jobs were added.
    void FinishJobs() {
        std::vector<Finish> done;
        {
            const std::lock_guard guard(lock_);
            done.swap(done_);
        }
        for (const Finish& finish : done) finish();
    }

private:
    // The wait returns false only when a stop is requested and the queue is empty, so jobs that
    // are still queued at the end of the program are done before the thread ends.
    void Run(std::stop_token stop) {
        std::unique_lock guard(lock_);
        while (changed_.wait(guard, stop, [this] { return !jobs_.empty(); })) {
            const Job job = std::move(jobs_.front());
            jobs_.pop_front();
            // Reading goes on without the lock, so the main thread can add jobs and finish others
            // meanwhile.
            guard.unlock();
            Finish finish = job();
            guard.lock();
            // Storing the result and lowering `pending_` happen under one hold of the lock.
            // Whoever sees 0 in Wait can count on the result being in `done_`.
            done_.push_back(std::move(finish));
            --pending_;
            // Wait and Run sleep on the same condition, so all are woken and each checks its own.
            changed_.notify_all();
        }
    }

    std::mutex lock_;
    std::condition_variable_any changed_;
    std::deque<Job> jobs_;
    std::vector<Finish> done_;
    size_t pending_ = 0;   // waiting or being done
    std::jthread thread_;  // last, so that it ends first
};

// Initialising this constant is what adds the step. Without it files would be read, but no handle
// would ever turn done.
const bool isHookedIntoFrame = [] {
    Runtime::Instance().AddStep(Runtime::Phase::Input, [] { Loader::Instance().FinishJobs(); });
    return true;
}();

// Reads the first of the files that exists onto the shelf in the background; `load` then finds it there.
template <class T, class Asset>
LoadingHandle<Asset> LoadInBackground(Shelf<T>& shelf, const std::string& path, Asset (*load)(const std::string&),
                                      std::vector<std::string> files) {
    auto loading = std::make_shared<Loading<Asset>>();
    // With one of the files on the shelf there is nothing to read, yet the job still takes its
    // turn, so that `isDone` changes in the Input step and not during the call.
    if (std::any_of(files.begin(), files.end(), [&](const auto& file) { return shelf.assets.contains(file); }))
        files.clear();
    Loader::Instance().Add([&shelf, path, load, loading, files = std::move(files)]() -> Loader::Finish {
        std::pair<std::string, typename Shelf<T>::Asset> read;
        // Stops at the first file that can be read. For the sprite "ui/icons/star" that is the
        // picture of that name or else the sheet "ui/icons".
        for (size_t i = 0; i < files.size() && !read.second; ++i) read = {files[i], shelf.read(files[i])};
        return [&shelf, path, load, loading, read] {
            // insert keeps an entry that is already there. If the main thread loaded the same path
            // in the meantime, its asset stays the shared one.
            if (read.second) shelf.assets.insert(read);
            // Takes the usual way, which finds the new entry, picks the part out of a sheet and
            // reports a miss. After a failed read it looks at the files once more.
            loading->result = load(path);
            loading->isDone = true;
        };
    });
    return loading;
}

// "ui/icons/star" gives "ui/icons". Without a slash min turns npos into the full length, and the
// path is its own sheet.
std::string SheetOf(const std::string& path) { return path.substr(0, std::min(path.rfind('/'), path.size())); }

// Accepts null for a sheet that could not be loaded, and then finds nothing.
SpriteAsset PartOf(const Picture* sheet, const std::string& name) {
    for (size_t i = 0; sheet && i < sheet->parts.size(); ++i) {
        if (sheet->parts[i]->name == name) return sheet->parts[i];
    }
    return nullptr;
}

}  // namespace

TemplateAsset Resources::LoadTemplate(const std::string& path) { return Load(templates, "view template", path); }
TextAsset Resources::LoadText(const std::string& path) { return Load(texts, "text", path); }

TextureAsset Resources::LoadTexture(const std::string& path) {
    const auto picture = Load(pictures, "picture", path);
    return picture ? picture->texture : nullptr;
}

SpriteAsset Resources::LoadSprite(const std::string& path) {
    // What is loaded answers first: a part of a sheet has no file that is worth looking for every time.
    const auto known = pictures.assets.find(path);
    if (known != pictures.assets.end()) return known->second->whole;
    const auto knownSheet = pictures.assets.find(SheetOf(path));
    if (knownSheet != pictures.assets.end()) {
        if (auto part = PartOf(knownSheet->second.get(), LastPart(path))) return part;
    }
    // Now the files are tried, first as a picture and then as a part of a sheet. Get is used
    // instead of Load, so that a wrong first guess is not logged as missing.
    if (const auto picture = pictures.Get(path)) return picture->whole;
    if (auto part = PartOf(pictures.Get(SheetOf(path)).get(), LastPart(path))) return part;
    ReportMissing("picture", path);
    return nullptr;
}

std::vector<SpriteAsset> Resources::LoadSheet(const std::string& path) {
    const auto picture = Load(pictures, "picture", path);
    return picture ? picture->parts : std::vector<SpriteAsset>();
}

LoadingHandle<TemplateAsset> Resources::LoadTemplateAsync(const std::string& path) {
    return LoadInBackground(templates, path, &LoadTemplate, {path});
}
LoadingHandle<TextAsset> Resources::LoadTextAsync(const std::string& path) {
    return LoadInBackground(texts, path, &LoadText, {path});
}
LoadingHandle<TextureAsset> Resources::LoadTextureAsync(const std::string& path) {
    return LoadInBackground(pictures, path, &LoadTexture, {path});
}
LoadingHandle<SpriteAsset> Resources::LoadSpriteAsync(const std::string& path) {
    // The same order as in LoadSprite: a picture of its own goes before a part of a sheet.
    return LoadInBackground(pictures, path, &LoadSprite, {path, SheetOf(path)});
}

void Resources::FinishLoading() { Loader::Instance().Wait(); }

std::optional<std::string> Resources::ReadBytes(const std::string& file) {
    if (const auto path = Files::Below(Files::ContentFolder(), file)) {
        if (auto bytes = Files::ReadWhole(*path)) return bytes;
    }
    // Copied so that the sources are called without the lock: a slow one does not hold up other
    // threads, and one may add or remove sources itself.
    std::vector<std::pair<int, Source>> sources;
    {
        const std::lock_guard guard(AllSources().lock);
        sources = AllSources().all;
    }
    for (const auto& [id, source] : sources) {
        if (auto bytes = source(file)) return bytes;
    }
    return std::nullopt;
}

// Ids start at 1, so a caller can use 0 for "no source".
int Resources::AddSource(Source source) {
    const std::lock_guard guard(AllSources().lock);
    AllSources().all.emplace_back(++AllSources().lastId, std::move(source));
    return AllSources().lastId;
}

// A ReadBytes on the loading thread may have copied the list just before and still call the source
// after this returns. What the source refers to has to outlive that.
void Resources::RemoveSource(int id) {
    const std::lock_guard guard(AllSources().lock);
    std::erase_if(AllSources().all, [id](const auto& source) { return source.first == id; });
}

// A use count of 1 means that the shelf is the last holder. Call it on the main thread, like
// everything that touches the shelves.
void Resources::UnloadUnused() {
    std::erase_if(texts.assets, [](const auto& entry) { return entry.second.use_count() == 1; });
    std::erase_if(templates.assets, [](const auto& entry) { return entry.second.use_count() == 1; });
    // A picture goes as a whole or stays as a whole, because its sprites share the texture. With
    // two parts the texture has 1 + 1 + 2 = 4 holders of its own: the picture, the whole sprite
    // and the parts. A fifth is somebody outside.
    std::erase_if(pictures.assets, [](const auto& entry) {
        const Picture& picture = *entry.second;
        const auto isUnused = [](const SpriteAsset& sprite) { return sprite.use_count() == 1; };
        // The texture is held by the picture and by each of its sprites.
        return isUnused(picture.whole) && std::all_of(picture.parts.begin(), picture.parts.end(), isUnused) &&
               picture.texture.use_count() == static_cast<long>(2 + picture.parts.size());
    });
    Missing().clear();
}

// Queued behind the loads that were asked for earlier, so it runs after they are finished. The
// thread itself does nothing here; the unloading happens in the finishing function, on the main
// thread.
LoadingHandle<bool> Resources::UnloadUnusedAsync() {
    auto loading = std::make_shared<Loading<bool>>();
    Loader::Instance().Add([loading]() -> Loader::Finish {
        return [loading] {
            UnloadUnused();
            loading->isDone = loading->result = true;
        };
    });
    return loading;
}

// A miss leaves the field empty rather than with its earlier sprite.
bool AssetLoader<SpriteAsset>::Load(SpriteAsset& sprite, const std::string& path) {
    sprite = Resources::LoadSprite(path);
    return sprite != nullptr;
}

bool AssetLoader<TextureAsset>::Load(TextureAsset& texture, const std::string& path) {
    texture = Resources::LoadTexture(path);
    return texture != nullptr;
}

}  // namespace Engine

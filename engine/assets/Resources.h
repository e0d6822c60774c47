#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/draw/Texture.h"

namespace Engine {

using TextAsset = std::shared_ptr<const std::string>;

// Something that is loaded on another thread. `isDone` turns true between two frames; `result` is empty when there is
// no such resource.
template <class T>
struct Loading {
    bool isDone = false;
    T result{};
};
template <class T>
using LoadingHandle = std::shared_ptr<const Loading<T>>;

// What the client was delivered with, by the paths that code asks for ("Prefabs/_Common/Transition/fade"):
//
//   templates/<path>.json                view templates
//   texts/<path>, .json, .txt or .csv    texts; in the source tree also a folder of JSON files, which are joined
//   pictures/<path>.png                  pictures; a JSON file of the same name beside one may hold "border" (left,
//                                        bottom, right, top), "pivot", "pixelsPerUnit", "isSmooth" and "sprites": parts
//                                        of the sheet by name, each with "rect" (x, y from the upper left, width,
//                                        height) and its own border and pivot. <sheet>/<name> finds such a part.
//
// Everything is loaded once and kept until UnloadUnused. What is missing is named in the log once; the answer is empty.
class Resources {
public:
    static TemplateAsset LoadTemplate(const std::string& path);
    static TextAsset LoadText(const std::string& path);
    static TextureAsset LoadTexture(const std::string& path);
    static SpriteAsset LoadSprite(const std::string& path);
    // All parts of a sheet, in the order of its JSON file.
    static std::vector<SpriteAsset> LoadSheet(const std::string& path);

    static LoadingHandle<TemplateAsset> LoadTemplateAsync(const std::string& path);
    static LoadingHandle<TextAsset> LoadTextAsync(const std::string& path);
    static LoadingHandle<TextureAsset> LoadTextureAsync(const std::string& path);
    static LoadingHandle<SpriteAsset> LoadSpriteAsync(const std::string& path);
    // Waits for all that is being loaded. Programs that step faster than real time call it each frame, so that loading
    // takes the same number of frames every time.
    static void FinishLoading();

    // A delivered file by its name below the content folder ("sounds/ui.ogg"); nothing when no source has it.
    static std::optional<std::string> ReadBytes(const std::string& file);

    // Another place to look for files, asked after the content folder and earlier sources. Called on any thread.
    using Source = std::function<std::optional<std::string>(const std::string& file)>;
    static int AddSource(Source source);
    static void RemoveSource(int id);

    // Forgets what nobody else holds, and everything that was missing.
    static void UnloadUnused();
    static LoadingHandle<bool> UnloadUnusedAsync();
};

}  // namespace Engine

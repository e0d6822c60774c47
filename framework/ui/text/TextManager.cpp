#include "framework/ui/text/TextManager.h"

#include <algorithm>

#include "framework/ui/text/Manager.h"
#include "framework/ui/text/TextHyphenation.h"

namespace ZLKIT::GUI {

using Engine::SceneObject;
using TextTable = ZLKIT::Text::Manager;

namespace {

// A hidden picture below the view, which shows it once it has found its place.
template <class Picture>
Picture& AddPicture(Engine::Text& view, const std::string& name, float scale) {
    auto* picture = SceneObject::Create(name, view.transform)->AddComponent<Picture>();
    picture->SetEnabled(false);
    picture->isTouchTarget = false;
    picture->transform->SetSizeDelta({});
    picture->transform->SetLocalScale({scale, scale, 1});
    return *picture;
}

}  // namespace

void TextManager::Initialize(std::vector<Icon> sprArray, std::vector<Color> clrArray) {
    if (isStarted_) return;
    isStarted_ = true;
    iconArray = std::move(sprArray);
    colorArray = std::move(clrArray);
}

// Makes the text while its tags are handled here, and shows it while the view asks for its pictures.
template <class View, class MakeText>
void TextManager::Show(View* view, const MakeText& makeText, bool isAppended) {
    struct Hooks {
        explicit Hooks(View& view) : view(view) {
            TextTable::SetOnCustomKeyword(&OnCustomKeyword);
            view.onChange = [](View& changed) {
                for (const std::string& name : iconList) {
                    if constexpr (std::is_same_v<View, TextWithIcon>) {
                        CreateImage(FindIcon(name), changed);
                    } else {
                        CreateRawImage(name, changed);
                    }
                }
            };
        }
        ~Hooks() {
            view.onChange = nullptr;
            TextTable::SetOnCustomKeyword(nullptr);
        }
        View& view;
    } hooks(*view);

    iconList.clear();
    const std::string text = makeText();
    if (TextHyphenation* breaker = view->CachedHyphenText()) {
        breaker->SetText(isAppended ? breaker->Text() + text : text);
    } else if (isAppended) {
        view->AddTexts(text);
    } else {
        view->SetText(text);
    }
}

void TextManager::SetText(TextWithIcon* view, const std::string& key, const Engine::FormatArguments& args) {
    Show(view, [&] { return TextTable::GetText(key, args); });
}
void TextManager::SetText(TextWithRawImage* view, const std::string& key, const Engine::FormatArguments& args) {
    Show(view, [&] { return TextTable::GetText(key, args); });
}
void TextManager::SetTextRaw(TextWithIcon* view, const std::string& txt) {
    Show(view, [&] { return TextTable::ProcessTags(txt); });
}
void TextManager::SetTextRaw(TextWithRawImage* view, const std::string& txt) {
    Show(view, [&] { return TextTable::ProcessTags(txt); });
}
void TextManager::AddTextRaw(TextWithIcon* view, const std::string& txt) {
    Show(
        view, [&] { return TextTable::ProcessTags(txt); }, true);
}
void TextManager::AddTextRaw(TextWithRawImage* view, const std::string& txt) {
    Show(
        view, [&] { return TextTable::ProcessTags(txt); }, true);
}

const Icon* TextManager::FindIcon(const std::string& name) {
    const auto found = std::find_if(iconArray.begin(), iconArray.end(),
                                    [&](const Icon& i) { return i.sprite && i.sprite->name == name; });
    return found == iconArray.end() ? nullptr : &*found;
}

bool TextManager::ContainsIcon(const Engine::SpriteAsset& sprite) {
    return std::any_of(iconArray.begin(), iconArray.end(), [&](const Icon& icon) { return icon.sprite == sprite; });
}

std::string TextManager::OnCustomKeyword(const std::string& body, size_t index, size_t length, const std::string& tag,
                                         const std::string& key) {
    const auto replaceBy = [&](const std::string& text) { return std::string(body).replace(index, length, text); };
    constexpr std::string_view kIcon = "icon=", kColor = "color=";
    if (key.starts_with(kIcon)) {
        if (key.size() > kIcon.size()) iconList.push_back(key.substr(kIcon.size()));
        return replaceBy("<color=#00000000>＠</color>");
    }
    if (!key.starts_with(kColor)) return body;
    const std::string name = key.substr(kColor.size());
    if (name == "end") return replaceBy("</color>");
    const auto row = std::find_if(colorArray.begin(), colorArray.end(), [&](const Color& c) { return c.key == name; });
    if (row == colorArray.end()) return body;
    const Engine::Color32 color = row->value;
    const uint32_t packed = color.r << 24 | color.g << 16 | color.b << 8 | color.a;
    return replaceBy("<color=#" + Engine::FormatNumber(packed, "x8") + ">");
}

void TextManager::CreateImage(const Icon* icon, TextWithIcon& view) {
    if (!icon) return;
    Engine::Image& image = AddPicture<Engine::Image>(view, icon->sprite->name, icon->scale);
    if (icon->material) image.SetMaterial(icon->material);
    image.SetSprite(icon->sprite);
    if (onCreateImage) onCreateImage(view, image, *icon);
    view.onUpdate = [](TextWithIcon& view, Engine::Image& image) {
        if (onUpdateImage) onUpdateImage(view, image);
    };
}

void TextManager::CreateRawImage(const std::string& name, TextWithRawImage& view) {
    Engine::RawImage& image = AddPicture<Engine::RawImage>(view, name, 1);
    image.SetUvRect(view.UvRect());
    if (view.Mat()) image.SetMaterial(view.Mat());
    if (onCreateRawImage) onCreateRawImage(view, image, name);
    view.onUpdate = [](TextWithRawImage& view, Engine::RawImage& image) {
        if (onUpdateRawImage) onUpdateRawImage(view, image);
    };
}

}  // namespace ZLKIT::GUI

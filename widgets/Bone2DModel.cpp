/*
 * Builds a character from three pictures, the figure, the shut eyes and the open mouth, and brings
 * it to life by switching the latter two on and off. LoadFromAssetBundle fetches the pictures one
 * after another, through a small cache, and then makes the model from a template; ShowIn does this
 * for a view and fits the result into it. From then on OnFrame drives the blinking and the mouth,
 * which follows PlayTalk or, with lip sync on, the loudness of the voice.
 */
#include "widgets/Bone2DModel.h"

#include <cmath>
#include <map>
#include <memory>
#include <string>
#include <utility>

#include "api/master/Card.h"
#include "assets/sound/VoicePlayer.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "engine/assets/Resources.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/json/Data.h"

namespace Ivra::Scenes::Common {

namespace {

constexpr const char* kPath = "Models/model";

// All forms of a card have one face.
int32_t FamilyOf(int32_t cardId) {
    // A card that isn't in the data counts as a family of its own.
    const auto card = Util::Context::data().GetCardBase(cardId);
    return card ? card->evolve_base_id : cardId;
}

// The pictures of the character that was loaded last, in all forms that were seen: whoever looks at one of them goes
// back and forth between them, and should not wait each time.
class SeenForms {
public:
    Engine::SpriteAsset Find(int32_t family, const std::string& name) const {
        const auto known = family == family_ ? sprites_.find(name) : sprites_.end();
        return known == sprites_.end() ? nullptr : known->second;
    }
    void Keep(int32_t family, const std::string& name, const Engine::SpriteAsset& sprite) {
        // The exchange stores the new family and yields the old one. If they differ, the old
        // pictures go, so that the cache holds one character at most.
        if (std::exchange(family_, family) != family) sprites_.clear();
        sprites_[name] = sprite;
    }

private:
    int32_t family_ = 0;
    std::map<std::string, Engine::SpriteAsset> sprites_;
} seenForms;

Engine::Routine LoadInto(std::shared_ptr<Engine::SpriteAsset> sprite, int32_t family, std::string name) {
    *sprite = seenForms.Find(family, name);
    if (*sprite || !Util::Ab::Manager::GetData(name)) co_return;  // not everyone can shut the eyes
    const std::function<void(Engine::SpriteAsset)> take = [=](Engine::SpriteAsset loaded) {
        *sprite = loaded;
        if (loaded) seenForms.Keep(family, name, loaded);
    };
    co_await Util::SceneResourceContainer::LoadAssetBundleSprite(name, false, take, {});
}

}  // namespace

std::vector<std::string> Bone2DModel::FilesOf(int32_t cardId) {
    const std::string family = std::to_string(FamilyOf(cardId));
    // The order matters, as LoadFromAssetBundle goes by index. Card 1203 of family 1201 needs
    // 1203.png, 1201_blink.png and 1201_talk.png.
    return {std::to_string(cardId) + ".png", family + "_blink.png", family + "_talk.png"};
}

Engine::Routine Bone2DModel::LoadFromAssetBundle(int32_t cardId, Loaded callback) {
    const std::vector<std::string> names = FilesOf(cardId);
    std::array<std::shared_ptr<Engine::SpriteAsset>, 3> sprites;
    for (size_t i = 0; i < sprites.size(); ++i) {
        sprites[i] = std::make_shared<Engine::SpriteAsset>();
        co_await LoadInto(sprites[i], FamilyOf(cardId), names[i]);
    }
    // Only the figure is a must. Without a picture for eyes or mouth, Blink and Talk keep that
    // part switched off.
    const auto source = *sprites[0] ? Engine::Resources::LoadTemplate(kPath) : nullptr;
    auto* model = source ? source->Instantiate<Bone2DModel>() : nullptr;
    if (model) {
        model->modelId = cardId;
        model->blinkTimeIdx = static_cast<size_t>(cardId) % 10;  // out of step with the others
        model->figure->SetSprite(*sprites[0]);
        model->eyes->SetSprite(*sprites[1]);
        model->mouth->SetSprite(*sprites[2]);
        model->eyes->SetEnabled(false);
        model->mouth->SetEnabled(false);
    }
    callback(model);
}

void Bone2DModel::ShowIn(Engine::Component& view, Engine::Ref<Engine::Transform> place, int32_t cardId, Loaded shown) {
    view.StartRoutine(LoadFromAssetBundle(cardId, [place, shown](Bone2DModel* model) {
        if (model) {
            model->Place(place, place->Size().y);
            if (!Util::Context::MapEffects) {
                model->Pause(true);
                model->SetBlinkType(BlinkSpeed::NONE);
            }
        }
        if (shown) shown(model);
    }));
}

void Bone2DModel::Place(Engine::Transform* root, float size) {
    transform->SetParent(root, false);
    transform->SetLocalPosition({});
    // Goes by the height alone and keeps the proportions: a model 840 high gets a scale of 0.5 for
    // a size of 420.
    const float scale = size / transform->Size().y;
    transform->SetLocalScale({scale, scale, 1});
}

void Bone2DModel::Delete() {
    transform->SetLocalScale({});  // it is gone at once
    Engine::SceneObject::Destroy(gameObject);
}

void Bone2DModel::Pause(bool isPause) { animator->SetTrigger(isPause ? "Pose" : "Play"); }

void Bone2DModel::PlayTalk(bool isTalk) {
    isTalking = isTalk;
    talkTime_ = 0;
    // Talk doesn't run any more after this, so a mouth that is open now would stay open.
    if (!isTalk) mouth->SetEnabled(false);
}

void Bone2DModel::StopLipSync() {
    hasLipSync_ = false;
    PlayTalk(false);
}

void Bone2DModel::SetBlinkType(BlinkSpeed speed) {
    // Blink may not run again, so eyes that are shut at this moment have to be opened here.
    eyes->SetEnabled(false);
    enableBlink = speed == BlinkSpeed::NORMAL;
}

void Bone2DModel::SetColor(const Engine::Color& color) {
    for (Engine::Image* part : {figure.Get(), eyes.Get(), mouth.Get()}) part->SetColor(color);
}

void Bone2DModel::OnFrame() {
    constexpr float kAudible = 0.08f;
    if (enableBlink) Blink();
    if (hasLipSync_) {
        const bool isAudible = VoicePlayer::IsPlaying() && VoicePlayer::GetRms() > kAudible;
        // Only a change calls PlayTalk. Each call sets talkTime_ back to 0, and doing so in every
        // frame would hold the mouth open.
        if (isAudible != isTalking) PlayTalk(isAudible);
    }
    if (isTalking) Talk();
}

void Bone2DModel::Blink() {
    constexpr float kShut = 0.12f;
    blinkTime -= Engine::Time::Delta();
    if (blinkTime < 0) {
        blinkTime = blinkTimes[blinkTimeIdx];
        blinkTimeIdx = (blinkTimeIdx + 1) % blinkTimes.size();
    }
    // blinkTimeIdx is already at the next pause, so the current one is the entry before it; adding
    // the size keeps the unsigned index from wrapping below 0. The eyes are shut at the start of a
    // pause: for one of 2 seconds, while blinkTime is above 1.88.
    const float pause = blinkTimes[(blinkTimeIdx + blinkTimes.size() - 1) % blinkTimes.size()];
    eyes->SetEnabled(eyes->GetSprite() && blinkTime > pause - kShut);
}

void Bone2DModel::Talk() {
    constexpr float kSyllable = 0.22f;
    talkTime_ += Engine::Time::Delta();
    // Open for the first 0.11 seconds of each 0.22, shut for the rest.
    mouth->SetEnabled(mouth->GetSprite() && std::fmod(talkTime_, kSyllable) < kSyllable / 2);
}

Engine::Rect Bone2DModel::FaceOf(int32_t cardId) {
    // Read on the first call and kept. If that fails, each card gets the whole picture as its
    // face.
    static const auto faces = [] {
        const auto text = Engine::Resources::LoadText("faces");
        return text ? ZLKIT::Common::Json::Data::CreateFromJsonText(*text) : nullptr;
    }();
    const auto face = faces ? faces->Find(std::to_string(FamilyOf(cardId))) : nullptr;
    if (!face) return {0, 0, 1, 1};
    const float left = (*face)[0]->Float(), top = (*face)[1]->Float(), size = (*face)[2]->Float();
    // The file measures from the top, the result from the bottom: top 0.1 and size 0.3 give a
    // lower edge of 0.6.
    return {left, 1 - top - size, size, size};
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::Bone2DModel)

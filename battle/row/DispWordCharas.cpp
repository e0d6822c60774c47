// The cards as the letter slots show them, and the letters that fly at the enemies.

#include "battle/damage/Element.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/hand/Bullet.h"
#include "battle/hand/EffectData.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/row/DispWordController.h"
#include "battle/view/EffectManager.h"
#include "data/cards/CharaData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/resources/TextureCache.h"
#include "data/util/ItemUtil.h"
#include "engine/frame/Time.h"
#include "widgets/Bone2DSnapshot.h"
#include "widgets/HiraganaBMFont.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

using Common::Bone2DSnapshot;
using Engine::Ref;
using Engine::Routine;

namespace {

constexpr float kBulletSeconds = 0.4f;  // where its trail has no particles

// Tall figures at the row's ends move towards its middle.
float ShiftOf(int32_t rarity) { return rarity >= 6 ? 30 : rarity == 5 ? 18 : 10; }

}  // namespace

void DispWordController::UpdateSkillIcon(int32_t wordIdx, const Chara& card) {
    Engine::Image& icon = *GetWordChara(wordIdx).skillIcon;
    const auto skill = card->superSkill() ? card->superSkill() : card->skill();
    const Engine::SpriteAsset picture = CardManager::GetAttackSkillIconSprite(skill.get());
    icon.SetSprite(picture);
    icon.SetEnabled(picture != nullptr);
}

void DispWordController::UpdateCharaIcon(int32_t wordIdx, const Chara& card) {
    Engine::Image* icon = GetWordChara(wordIdx).charaIcon;
    icon->SetColor({1, 1, 1, 1});
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetCharaIconPath(card->modelId()), icon);
}

void DispWordController::UpdateCharaImage(int32_t wordIdx, const Chara& card) {
    if (!IsHighQuality()) return;
    const Ref<Engine::Image> picture = GetWordChara(wordIdx).charaImage;
    const Ref<Word> word = Game().Words()[wordIdx];
    const int32_t last = Game().wordManager->wordLength - 1;
    const float shift = wordIdx == 0 ? ShiftOf(card->Rarity()) : wordIdx == last ? -ShiftOf(card->Rarity()) : 0;
    StartRoutine(LoadCharaImage(card->modelId(), [picture, word, card, shift](const Engine::TextureAsset& texture) {
        const bool isStillThere = word && word->Attacker() && word->Attacker()->charaData == card;
        if (!picture || !texture || !isStillThere) return;
        Engine::Vector3 place = picture->transform->LocalPosition();
        place.x = shift;
        picture->transform->SetLocalPosition(place);
        picture->SetSprite(Util::TextureCache::WholeSprite(texture));
        picture->SetEnabled(true);
        picture->gameObject->SetActive(true);
    }));
}

Routine DispWordController::LoadCharaImage(int32_t modelId, std::function<void(const Engine::TextureAsset&)> callback) {
    const std::string key = std::to_string(modelId) + "_M";
    if (const auto known = Game().battleResources->GetLodeadTexture(key)) {
        callback(known);
        co_return;
    }
    const auto keep = [key, callback](const Engine::TextureAsset& texture) {
        const GameManager* game = GameManager::Instance();
        if (texture && game) game->battleResources->AddLodeadTexture(key, texture);
        callback(texture);
    };
    co_await Bone2DSnapshot::SnapTextureOnLoad(modelId, Bone2DSnapshot::PosType::FACE, keep);
}

void DispWordController::ActiveCharaImage(int32_t wordIdx, bool isActive) {
    GetWordChara(wordIdx).charaImage->gameObject->SetActive(isActive);
}

void DispWordController::PlayBullet(int32_t wordIndex, int32_t enemyIndex, std::function<void()> callback) {
    const Word& word = *Game().Words()[wordIndex];
    const std::string element = word.Attacker() ? Element::GetElementName(word.Attacker()->element) : std::string();
    Bullet* bullet = Bullet::Create(word.transform, {}, "bullet_" + std::to_string(wordIndex));
    StartRoutine([](Ref<Bullet> flying, std::string name, char16_t letter, int32_t index,
                    std::function<void()> onArrival) -> Routine {
        float seconds = 0;
        Engine::TemplateAsset trail;
        co_await Game().effectManager->GetEffectDataObject(
            name, [&](Engine::TemplateAsset loaded) { trail = std::move(loaded); });
        if (flying) {
            Engine::SceneObject* shown = Game().effectManager->Call(trail, flying->transform);
            if (shown) {
                Common::HiraganaBMFont::SetLetters(*shown, letter);
                seconds = shown->GetComponent<EffectData>()->GetParticleDuration();
            }
            const EnemyUI* target = UiView().GetEnemyUI(index);
            if (target) co_await flying->ShootTo(target->HitEffPos(), seconds > 0 ? seconds : kBulletSeconds, {});
        }
        if (onArrival) onArrival();
    }(bullet, "eff_pl_atk_trail_" + element, word.letter(), enemyIndex, std::move(callback)));
}

// A confused card jumps from the slot that it was meant for to the one where it ends.
Routine DispWordController::MoveConfusionChara(int32_t from, Ref<Word> to) const {
    constexpr float kJumpSeconds = 0.4f, kSpeed = 2000, kGravity = -10000, kPitch = 88;
    const Ref<WordChara> chara = to->wordChara;
    const float distance = static_cast<float>(from - to->index) * kPitch;
    for (float elapsed = 0; chara && elapsed < kJumpSeconds; elapsed += Engine::Time::Delta()) {
        chara->transform->SetLocalPosition(
            {distance * (1 - elapsed / kJumpSeconds), kSpeed * elapsed + 0.5f * kGravity * elapsed * elapsed, 0});
        co_await Engine::NextFrame{};
    }
    if (chara) chara->transform->SetLocalPosition({});
}

}  // namespace Ivra::Scenes::Battle

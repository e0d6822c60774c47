#pragma once

#include "assets/sound/SoundPlayback.h"
#include "assets/sound/SoundResource.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/stamps/Argument.h"
#include "scenes/stamps/editor/StampCollectionView.h"
#include "scenes/stamps/editor/StampDeckView.h"

// The overlay "Common.Stamp.Edit": the player puts the stamps that he wants at hand into his three decks. Nothing is
// kept until he saves.
namespace Ivra::Scenes::Common::Stamp::Edit {

class Model : public Dialog::Model {
public:
    bool IsRequireShopStamp = false, IsShopStampDisp = false;
};

class View : public Dialog::View {
public:
    Engine::Ref<StampDeckView> stampDeckView;
    Engine::Ref<StampCollectionView> stampCollectionView;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _btnRelease, _btnSave;
    Engine::Ref<Engine::Text> _textStampNotice;  // what a long press does, and what the pale stamps are
    DERIVED_RECORD(View, Dialog::View, stampDeckView, stampCollectionView, _btnRelease, _btnSave, _textStampNotice)

    std::function<void()> onClickRelease, onClickSave;

    static View* Create();
};

class Control : public Dialog::Control {
public:
    void OnInit() override;
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override;
    void OnOverrideDestroy() override;
    void Setup() override;

private:
    void LoadStamps();
    void ShowStamps();
    // After a change of the deck.
    void Refresh();
    StampDeckData& Deck() { return decks_.at(static_cast<size_t>(deckIndex_)); }

    void OnSelectDeck(int32_t index);
    void OnPressDeckStamp(int32_t place);
    void OnPressCollectionStamp(const StampDeckDetailData& stamp);
    void OnClickRelease();
    void AskForShop();

    void Save();
    // Asks first when something isn't saved.
    void Leave();
    void Close();

    void PlaySample(const std::string& seName);
    Engine::Routine PlayWhenLoaded();

    std::vector<StampDeckData> decks_;  // empty until the server has told the player's stamps
    int32_t deckIndex_ = 0;
    int32_t selected_ = -1;    // the place of the deck that was picked
    bool isShopNext_ = false;  // he leaves for the shop

    std::string sampleName_;
    std::shared_ptr<IVKT::Sound::SoundResource> soundResource_;
    IVKT::Sound::SoundPlaybackPtr soundPlayback_;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::Stamp::Edit

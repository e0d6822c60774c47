#include "scenes/detail/skill/Scene.h"

#include <algorithm>
#include <iterator>

#include "api/master/Card.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/SkillData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/detail/Argument.h"
#include "widgets/CharaIconView.h"
#include "words/facts/SkillTriggerData.h"
#include "words/logic/WordLogic.h"

namespace Ivra::Scenes::Common::Charadetail::Skill {

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    StartRoutine(CreateWordDictionary());
}

Engine::Routine Control::CreateWordDictionary() {
    const IVKT::Scene::UI::Indicator::Shown loading;
    co_await WordLogic::Instance()->CreateWordData();
    SetUp();
}

void Control::SetUp() {
    const Util::IDataRepository& store = Util::Context::data();
    const Content& content = Own<Model>().content;
    View& view = *OwnView<View>();
    SkillInfo::Triggers triggers;
    std::vector<WordCheckResult> words;
    const auto skill = store.GetSkillData(content.skill_id);
    if (skill) {
        for (const int32_t id : content.skill_trigger_id) {
            const auto trigger = store.GetSkillTriggerData(id);
            if (!trigger) continue;
            triggers.push_back(trigger);
            std::ranges::move(WordLogic::Instance()->CheckTrigger(content.letter, *trigger), std::back_inserter(words));
        }
        view.SetSkillName(skill->name);
        view.skillInfoWindow->SetUp(*skill, triggers);
        view.skillInfoWindow->onClickTokenStatus = &OnClickTokenStatus;
    }
    view.CreateWordItemList(std::move(words));
}

void Control::OnClickTokenStatus(const CharaIconView& icon) {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    Options options{.card = CardData::GetMaxCard(icon.cardData()->Family()), .enableInfoButton = true};
    ZLKIT::Scene::Manager::AddScene("Common.Charadetail", std::make_shared<Charadetail::Argument>(std::move(options)),
                                    {}, false);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().content = *argument;
}

}  // namespace Ivra::Scenes::Common::Charadetail::Skill

REGISTER_SCENE(Ivra::Scenes::Common::Charadetail::Skill)

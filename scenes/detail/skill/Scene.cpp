#include "scenes/detail/skill/Scene.h"

#include "data/cards/SkillData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/words/SkillTriggerData.h"
#include "data/words/WordCheckResult.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "words/logic/WordLogic.h"

namespace Ivra::Scenes::Common::Charadetail::Skill {

namespace {

// A word as it is written, and how it is read.
std::string LineOf(const WordMaster::Param& word) {
    const bool isPlain = word.displayText.empty() || word.displayText == word.text;
    return "\n" + (isPlain ? word.text : word.displayText + "（" + word.text + "）");
}

}  // namespace

void Control::OnStart() {
    if (view_) return;
    WordLogic* const words = WordLogic::Instance();
    words->StartRoutine(words->CreateWordData([self = Engine::Ref<Control>(this)] {
        if (self) self->ShowSkill();
    }));
}

void Control::ShowSkill() {
    const Util::IDataRepository& store = Util::Context::data();
    Model& model = Own<Model>();
    const auto skill = store.GetSkillData(model.content.skill_id);
    if (!skill) return OnClosed(-1);
    std::string conditions, words;
    for (const int32_t id : model.content.skill_trigger_id) {
        const auto trigger = store.GetSkillTriggerData(id);
        if (!trigger) continue;
        conditions += "\n" + trigger->GetSkillTriggerText(0, " / ", "");
        for (const WordCheckResult& word : WordLogic::Instance()->CheckTrigger(model.content.letter, *trigger))
            words += LineOf(word.dispWord());
    }
    model.title = skill->name;
    model.msg = skill->text;
    if (!conditions.empty())
        model.msg += "\n\n" + ZLKIT::Text::Manager::GetText("chara_detail_skill_trigger") + conditions;
    if (!words.empty()) model.msg += "\n\n" + ZLKIT::Text::Manager::GetText("chara_detail_skill_words") + words;
    model.size = Dialog::Size::Large;
    model.isScroll = true;
    Dialog::Control::OnStart();
    StartControl();  // the dictionary may have come late
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().content = *argument;
}

}  // namespace Ivra::Scenes::Common::Charadetail::Skill

REGISTER_SCENE(Ivra::Scenes::Common::Charadetail::Skill)

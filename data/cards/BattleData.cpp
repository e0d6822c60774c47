#include "data/cards/BattleData.h"

#include <algorithm>

#include "api/battle/BattleEntry.h"
#include "api/card/Card.h"
#include "api/result/Result.h"
#include "data/cards/CardData.h"
#include "data/cards/CollectWordData.h"
#include "data/cards/QuestData.h"
#include "data/cards/Store.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "words/dictionary/WordDictionaryManager.h"

namespace Ivra::Scenes::Common {

int32_t QuizData::CurrentQuizAnswerWordId() const { return CurrentQuiz ? CurrentQuiz->answer_word_id : 0; }

void QuizData::Reset() {
    QuizTotalNum = QuizCorrectAnsweredNum = QuizCorrectRewardNum = 0;
    CurrentQuiz = nullptr;
    CorrectAnswerRate.clear();
}

void QuizData::SetCurrentQuiz(std::shared_ptr<const Http::Battle::QuizBase> quiz) {
    CurrentQuiz = std::move(quiz);
    CurrentQuizAnswerParam =
        CurrentQuiz ? Util::Context::GetWordDictionaryManager().GetWordMasterParamForce(CurrentQuiz->answer_word_id)
                    : nullptr;
}

void QuizData::CollectAnswerResult(int32_t quizId, bool isCorrect, bool hasDropReward) {
    if (isCorrect) {
        ++QuizCorrectAnsweredNum;
        if (hasDropReward) ++QuizCorrectRewardNum;
    }
    const auto isAnswered = [&](const auto& answer) { return answer.first == quizId; };
    if (std::ranges::none_of(CorrectAnswerRate, isAnswered)) CorrectAnswerRate.emplace_back(quizId, isCorrect);
}

BattleData::BattleData(std::shared_ptr<QuestData> quest, std::shared_ptr<Http::Event::EventInfo> trial)
    : questData(std::move(quest)), trialData(std::move(trial)), UserLvUp(std::make_shared<Http::Result::LevelUp>()) {}

BattleData::~BattleData() = default;

bool BattleData::IsLive() const { return questData && questData->IsSpecialLive(); }

bool BattleData::IsStoryOnly() const {
    return questData && questData->master && questData->master->type == QuestData::StoryOnlyType;
}

void BattleData::SetUseWaves(Records<Http::Battle::UseWave> waves) {
    useWaves_ = std::move(waves);
    wavedatas_.clear();
    for (const auto& used : useWaves_) {
        if (!used) continue;
        const auto wave = Expect(StoreOr(nullptr).GetWaveDataByUniqueId(used->uniq_id), "waves", used->uniq_id);
        if (wave) wavedatas_.push_back(std::make_shared<WaveData>(wave->master));
    }
    missionClear.assign(MissionNum, 0);
}

const BattleData::Records<WaveData>& BattleData::waveDatas() {
    if (wavedatas_.empty() && questData && questData->master) {
        for (const auto& wave : StoreOr(nullptr).GetWaveDataByQuestId(questData->master->quest_id)) {
            wavedatas_.push_back(std::make_shared<WaveData>(wave->master));
        }
    }
    return wavedatas_;
}

std::shared_ptr<WaveData> BattleData::lastWave() { return waveDatas().empty() ? nullptr : wavedatas_.back(); }

const BattleData::Records<MissionData>& BattleData::MissionDatas() {
    if (missionDatas_.empty() && questData && questData->master) {
        missionDatas_ = StoreOr(nullptr).GetMissionDataByQuestId(questData->master->quest_id);
        if (missionDatas_.size() > MissionNum) {
            ReportFault("Quest " + std::to_string(questData->master->quest_id) + " has more than " +
                        std::to_string(MissionNum) + " missions; the others can't be fulfilled");
        }
    }
    return missionDatas_;
}

template <class Fits>
bool BattleData::MarkMission(MissionType type, const Fits& fits) {
    const auto& missions = MissionDatas();
    for (size_t i = 0; i < std::min(missions.size(), missionClear.size()); ++i) {
        const Http::Quest::MissionBase& mission = *missions[i]->master;
        if (missionClear[i] == 1 || mission.mission_type != static_cast<int32_t>(type) || !fits(mission.param))
            continue;
        missionClear[i] = 1;
        return true;
    }
    return false;
}

bool BattleData::MissionClear(MissionType type) {
    return MarkMission(type, [](int32_t) { return true; });
}

bool BattleData::LessMissionClear(MissionType type, int32_t param) {
    return MarkMission(type, [&](int32_t allowed) { return allowed >= param; });
}

bool BattleData::MoreMissionClear(MissionType type, int32_t param) {
    return MarkMission(type, [&](int32_t asked) { return param >= asked; });
}

const std::shared_ptr<CollectWordMasterData>& BattleData::collectWord() {
    if (!collectWord_) collectWord_ = std::make_shared<CollectWordMasterData>();
    return collectWord_;
}

void BattleData::InitQuiz(const Http::Battle::BattleEntryResponse* entry, float timeLimit) {
    QuizBasePerWave.clear();
    quizData = nullptr;
    if (!entry || entry->quiz_info_list.empty()) return;
    quizData = std::make_shared<QuizData>();
    QuizTimeLimit = timeLimit;
    for (const auto& info : entry->quiz_info_list) {
        auto& quizzes = QuizBasePerWave[info->wave_id];
        quizzes.insert(quizzes.end(), info->quiz_list.begin(), info->quiz_list.end());
    }
    QuizResultData = entry->quiz_result_info_list;
    QuizVoiceFilename = entry->quiz_voice_filename;
    QuizHasDropReward = entry->quiz_has_reward_drop;
}

void BattleData::SetCards(Records<Http::Card::CardInfo> cards) {
    cards_ = std::move(cards);
    carddatas_.clear();
    for (const auto& card : cards_) {
        carddatas_.push_back(
            std::make_shared<CardData>(card, card ? StoreOr(nullptr).GetCardBase(card->base_id) : nullptr));
    }
}

}  // namespace Ivra::Scenes::Common

#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/Component.h"
#include "engine/reflect/Record.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Http::Battle {
struct QuizResultInfo;
}

namespace Ivra::Scenes::Battle::Quiz {

// How a quiz was answered, with the rank that it earns. The player may tell others of it.
class QuizResultView : public Engine::Component {
public:
    using Tier = std::shared_ptr<Http::Battle::QuizResultInfo>;

    static QuizResultView* Create(int32_t correctAnswers, std::function<void()> callback);
    static void Close();
    // The lowest tier that reaches this many right answers; one of several by chance, or nullptr.
    static Tier ChooseTier(const std::vector<Tier>& tiers, int32_t correctAnswers);

protected:
    Engine::Ref<Engine::Image> imgResult;
    Engine::Ref<Engine::RawImage> imgChara;
    Engine::Ref<Engine::Text> txtCorrect;
    Engine::Ref<Engine::Text> txtQuestions;
    Engine::Ref<Engine::Text> txtRank;
    Engine::Ref<Engine::Text> txtSerif;
    Engine::Ref<Engine::Text> txtCopyright;
    Engine::Ref<Engine::Button> btnShare;
    Engine::Ref<Engine::Button> btnClose;
    Engine::Ref<Engine::Transform> trsTrimArea;  // what the shared picture shows

public:
    RECORD(QuizResultView, imgResult, imgChara, txtCorrect, txtQuestions, txtRank, txtSerif, txtCopyright, btnShare,
           btnClose, trsTrimArea)

private:
    void Setup(int32_t correctAnswers, std::function<void()> callback);
    void Show(const Http::Battle::QuizResultInfo& tier, int32_t correctAnswers, int32_t questions);
    void OnClosed();
    void OnClickShare();

    static inline Engine::Ref<QuizResultView> instance;
    std::function<void()> closed;
    std::string tweetMsg;
    bool isPostImage = true;
    Engine::RoutineHandle sharing_;
};

}  // namespace Ivra::Scenes::Battle::Quiz

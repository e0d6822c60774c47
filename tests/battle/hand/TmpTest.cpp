#include "battle/damage/Surroundings.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/flow/Control.h"
#include "framework/core/scene/Manager.h"
#include "tests/play/BattleStage.h"
using namespace Ivra::Scenes::Battle;
void Dump();
class TmpTest : public BattleStage {};
TEST_F(TmpTest, Stuck) {
    Enter(100000101);
    if (Until([] { return GameManager::Instance() && GameManager::Instance()->IsInputTerm(); })) return;
    Dump();
}
void Dump() {
    GameManager* g = GameManager::Instance();
    printf("STUCK game %p scene %s\n", (void*)g, ZLKIT::Scene::Manager::CurrentScene()->sceneName().c_str());
    if (!g) return;
    printf("ready %d word %d skill %d card %d wave %d turn %d\n", g->IsReady(), g->WordCreateCnt, g->SkillTextCreateCnt, g->CardCreateCnt, g->CurrentWave, g->ElapsedTurn);
    if (g->cardManager) {
        printf("loaded %d appear %d views %zu\n", g->cardManager->CardsLoadedCnt, g->cardManager->AppearanceAnimeEnd(), g->cardManager->cardViews().size());
        for (CardView* c : g->cardManager->cardViews()) printf("  card %p appearance %d texture %d active %d\n", (void*)c, c ? c->IsAppearanceAnime : 0, c && c->charaImage->GetTexture(), c && c->IsShown());
    }
    if (g->wordManager) for (Word* w : g->Words()) if (w) printf("  word kana %d end %d\n", w->IsKanaactionPlaying, w->wordChara->isPlayEnd);
}

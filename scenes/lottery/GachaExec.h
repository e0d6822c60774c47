#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Value.h"
#include "engine/object/Component.h"

namespace Ivra::Http::Gacha {
struct GachaExecResponse;
struct GachaTop;
}  // namespace Ivra::Http::Gacha

namespace Ivra::Scenes::GachaList {

// The way from a draw button to the draw: asks the player, has the server draw, fetches the characters' files, and
// opens what plays it, if the screen that has asked for it is still there then.
class GachaExec {
public:
    struct Draw {
        Engine::Ref<Engine::Component> screen;
        std::shared_ptr<Http::Gacha::GachaTop> lottery;
        bool isSingle = true;             // or as many at once as the lottery has
        std::vector<int32_t> picks;       // whom the player has picked, if it is a lottery for that
        std::function<void()> cancelled;  // nothing was drawn, and the screen stays
        std::function<void()> shown;      // the prizes of a draw that isn't played
    };

    static void ConfirmGachaExec(Draw draw);

private:
    using DrawPtr = std::shared_ptr<const Draw>;

    static void RequestGachaExec(DrawPtr draw);
    static Engine::Routine LateGachaExe(DrawPtr draw);
    static void Send(const DrawPtr& draw);
    static void CallbackRequestGachaExe(const DrawPtr& draw,
                                        const std::shared_ptr<Http::Gacha::GachaExecResponse>& answer,
                                        const std::string& errorMsg);
    static void CallbackDownloadExeAsset(const DrawPtr& draw);
    static void Leave(const DrawPtr& draw, std::string sceneId, Engine::Value argument);
    static Engine::Routine LateSceneChange(DrawPtr draw, std::string sceneId, Engine::Value argument);
};

}  // namespace Ivra::Scenes::GachaList

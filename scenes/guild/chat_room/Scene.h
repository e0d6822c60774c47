#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"

namespace Ivra::Http {
namespace ActRoom {
struct ActRoom;
}
namespace Chat {
struct SCChatData;
}
}  // namespace Ivra::Http

// The overlay "Guild.ChatRoom": what was said in the guild, and a field to say something. Who taps an invitation enters
// the room that it names. The messages are the main menu's, which goes on asking for new ones.
namespace Ivra::Scenes::Guild::ChatRoom {

using MessagePtr = std::shared_ptr<Http::Chat::SCChatData>;
using RoomPtr = std::shared_ptr<Http::ActRoom::ActRoom>;

// One message, as high as its text needs.
class ChatItemView : public Engine::Component {
public:
    struct Contents {
        Engine::Ref<Engine::SceneObject> root;
        Engine::OptionalRef<Engine::Image> iconImg;
        Engine::Ref<Engine::Text> nameTxt, msgTxt, dateTxt;
        RECORD(Contents, root, iconImg, nameTxt, msgTxt, dateTxt)
    };

    Contents contentntsMyelf, contentntsOther;  // the player's own messages have another side of the room
    std::vector<Engine::Ref<Engine::Button>> btns;
    RECORD(ChatItemView, contentntsMyelf, contentntsOther, btns)

    MessagePtr chat_data;
    std::function<void(const MessagePtr& message)> onClickChat;

    // nullptr for a kind of message that this client doesn't know.
    static ChatItemView* Create(Engine::Transform* parent, MessagePtr message);
    void Setup();
};

class View : public IVKT::Scene::ViewBase {
public:
    std::function<void(const MessagePtr& message)> onClickChatItem;

    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnClose;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnSendMsg;
    Engine::Ref<Engine::ScrollView> scroll;
    Engine::Ref<Engine::InputField> inputFieldMsg;
    Engine::Ref<Engine::Text> txtRemainNum;  // letters that there is still room for
    Engine::Ref<Engine::SceneObject> empty;  // says that nobody has written yet
    RECORD(View, btnClose, btnSendMsg, scroll, inputFieldMsg, txtRemainNum, empty)

    static View* Create();
    static View* GetInstance() { return instance; }
    void SetupChatList(const std::vector<MessagePtr>& messages);
    void SetSending(bool isSending);
    // Nobody can enter this room any more.
    void UpdateErrorRoomData(int64_t roomId);

private:
    void OnInputChanged();
    void ScrollDown();

    static inline Engine::Ref<View> instance;
    std::vector<Engine::Ref<ChatItemView>> chat_item_view_list;
    bool isSending_ = false;
};

class Control : public IVKT::Scene::ControlBase {
public:
    void OnStart();
    void StartControl();
    void StopControl();
    void OnBackScene();
    void OnOverrideDestroy();

private:
    void OnClickSendMsg();
    void OnClickChatItem(const MessagePtr& message);
    void EnterRoom(const RoomPtr& room);

    Engine::Ref<View> view_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override;
    void OnStopControl() override;
    void OnBackScene() override { control_->OnBackScene(); }
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }
};

}  // namespace Ivra::Scenes::Guild::ChatRoom

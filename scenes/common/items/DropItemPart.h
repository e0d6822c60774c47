#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Http::Result {
struct RewardItem;
}

namespace Ivra::Scenes::Common {

class CharaIconView;
struct QuestRewardData;
struct RewardData;

// One thing that the player gets or may get, in a list of them: a card, an item, an amulet or a stamp, with its name
// and its number. Its template is "Prefabs/Map/drop_item"; every part of that may be missing.
class DropItemPart : public Engine::Component {
public:
    using Item = std::shared_ptr<Http::Result::RewardItem>;

    std::function<void(const Item& item)> onClickEvent;  // for most lists, DropItemTool::OnClickItem

    void Set(const Item& item);
    // In place of the number: something else about it.
    void SetNumText(const std::string& text) const {
        if (txtNum) txtNum->SetText(text);
    }
    // A new part from a template, in its place below `parent`, which is shown from then on; nullptr when the template
    // has none.
    static DropItemPart* Place(const std::string& path, const QuestRewardData& reward, Engine::Transform* parent);
    // A part for each reward, one behind the other below `grid`.
    static std::vector<DropItemPart*> Fill(Engine::Transform* grid, const std::vector<RewardData>& rewards,
                                           const std::function<void(const Item&)>& onClick);
    static Item ItemOf(const RewardData& reward);
    // The first of each item.
    static std::vector<std::shared_ptr<QuestRewardData>> RewardGrouping(
        const std::vector<std::shared_ptr<QuestRewardData>>& rewards);

protected:
    Engine::OptionalRef<Engine::Text> txtName;
    Engine::OptionalRef<Engine::Image> icon;
    Engine::OptionalRef<Engine::Text> txtNum;
    Engine::OptionalRef<Engine::Button> btnIcon;
    Engine::OptionalRef<Engine::SceneObject> rootCharaPos;  // a card's icon stands there
    Engine::OptionalRef<Engine::Image> imgItemBg;

public:
    RECORD(DropItemPart, txtName, icon, txtNum, btnIcon, rootCharaPos, imgItemBg)

private:
    void ShowCard();
    void OnClickEvent();
    void OnClickDetailIcon(const CharaIconView& tapped);

    Item item;
    Engine::Ref<CharaIconView> _charaIcon;
};

// What happens when something in a list of rewards is tapped.
class DropItemTool {
public:
    // Opens what there is to tell about it.
    static void OnClickItem(const DropItemPart::Item& item);
};

}  // namespace Ivra::Scenes::Common

#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/object/Component.h"
#include "engine/reflect/Record.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/ReuseScroll.h"

namespace Ivra::Http::Result {
struct EnemyItem;
struct RewardItem;
}  // namespace Ivra::Http::Result

namespace Ivra::Scenes::Battle {

// What the defeated enemies have dropped so far, as the dialogs show it: one entry a category, in the order in which
// they first came. `num` is how many drops there were.
class DropItems {
public:
    using Entry = std::shared_ptr<Http::Result::RewardItem>;
    using Entries = std::vector<Entry>;

    // The cards by how rare they are.
    enum class DispItemType : int32_t { Item, Chara1, Chara2, Chara3, Chara4, Exp, NUM };

    // Right answers in a quiz bring items, too.
    static Entries Summarise(const std::vector<std::shared_ptr<Http::Result::EnemyItem>>& drops, int32_t quizRewards);
    // Of the running battle.
    static Entries Current(bool countsQuiz);

    // Fills a list whose rows are DropItemViews, and shows `noItem` in place of an empty one.
    static void Show(const Entries& entries, ZLKIT::GUI::ReuseScroll& list, Engine::SceneObject& noItem);

private:
    static DispItemType CategoryOf(const Http::Result::RewardItem& item);
};

namespace Continue {

// A row of the list of drops: up to three icons with their counts.
class DropItemView : public Engine::Component {
public:
    static constexpr size_t Length = 3;

    void Setup(std::span<const DropItems::Entry> entries);

protected:
    std::array<Engine::Ref<Engine::Image>, Length> imgIcon;
    std::array<Engine::Ref<Engine::Text>, Length> txtItemCount;

public:
    RECORD(DropItemView, imgIcon, txtItemCount)
};

}  // namespace Continue
}  // namespace Ivra::Scenes::Battle

/*
 * Checks the selected deck against a quest and tells the player what stands in the way. Find
 * returns the first problem in a fixed order: deck size, amulet, luck. Tell turns such an error
 * into a dialog, and can also be used for a refusal that came from the server. Both read the luck
 * count from the data store at the time of the call.
 */
#include "scenes/common/requests/EntryRules.h"

#include <string>
#include <utility>

#include "api/base/Game.h"
#include "api/card/Card.h"
#include "api/event/Event.h"
#include "api/master/Event.h"
#include "api/master/Quest.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra::Scenes::Common {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;

namespace {

// Only leaders who wear one may go there.
bool IsForAmulets(const QuestData& quest) {
    const auto event = Context::data().GetEventData(quest.master->event_id);
    // A quest whose event or event master isn't known counts as one without an amulet rule.
    return event && event->master && event->master->event_type == Server::Define::Game::EVENT_TYPE_AMULET_QUEST;
}

}  // namespace

bool EntryRules::HasTooLittleLuck(const QuestData& quest) {
    // Reaching the number is enough: where 3 are asked for, 3 cards pass and 2 don't.
    return Context::data().GetFullLuckCardNum() < quest.master->max_luk_num;
}

EntryError EntryRules::Find(const QuestData* quest) {
    const auto deck = Context::data().selectedUserDeck();
    if (!deck || deck->Length() < static_cast<int32_t>(DeckData::MAX_CARD_NUM)) return EntryError::LessDeckCard;
    // Without a quest only the size of the deck is judged.
    if (!quest) return EntryError::None;
    const auto& leader = deck->cards.front();
    // An empty leader's place, or a leader without individual data, counts as having no amulet.
    const bool hasAmulet = leader && leader->individual && !leader->individual->amulet.empty();
    if (!hasAmulet && IsForAmulets(*quest)) return EntryError::Amulet;
    return HasTooLittleLuck(*quest) ? EntryError::LuckMax : EntryError::None;
}

// Has texts for the three errors that Find can report; any other value would open a dialog without
// title or message.
void EntryRules::Tell(EntryError error, const QuestData* quest, std::function<void()> closed) {
    std::string title, message;
    Dialog::Button button = Dialog::Button::Close();
    auto size = Dialog::Size::Medium;
    if (error == EntryError::LessDeckCard) {
        message = TextTable::GetText("quest_entry.member_shortage.msg");
    } else if (error == EntryError::Amulet) {
        title = TextTable::GetText("common_confirm");
        message = TextTable::GetText("quest_entry_no_leader_amulet");
        size = Dialog::Size::MediumLarge;
    } else if (error == EntryError::LuckMax) {
        title = TextTable::GetText("quest_entry_less_luck_dialog_title");
        message = TextTable::GetText("quest_entry_less_luck_dialog_msg",
                                     {Context::data().GetFullLuckCardNum(), quest ? quest->master->max_luk_num : 0});
        button = Dialog::Button::Cancel();
    }
    // Has to be read before the next statement moves `closed` away, since a moved-from function no
    // longer tells whether it was set.
    const bool isAwaited = closed != nullptr;
    const auto tell = [closed = std::move(closed)](int32_t) {
        if (closed) closed();
    };
    ZLKIT::Scene::Manager::AddScene("Common.Dialog",
                                    std::make_shared<Dialog::Argument>(title, message, tell, size, false, !isAwaited,
                                                                       Dialog::Buttons{std::move(button)}));
}

}  // namespace Ivra::Scenes::Common

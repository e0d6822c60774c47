#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Ivra::Http::Card {
struct CardInfo;
}
namespace Ivra::Scenes::Common {
struct RewardData;
}
namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Gacha {

// What several lottery screens need.
class GachaUtil {
public:
    // Asks the player how he likes the game when the last draw has brought one of the special characters. `callback`
    // runs once, after the last dialog or at once.
    static void ReviewPopupView(Util::IDataRepository& store, std::function<void()> callback);
    // What follows the prizes of the last draw, each in a dialog of its own: what there is for characters that the
    // player had already, what came on top, and the question above. `callback` runs once, after all of it.
    static void ShowExtras(Util::IDataRepository& store, std::function<void()> callback);
    // The first of these: each thing once.
    static std::vector<Common::RewardData> Duplications(Util::IDataRepository& store);
    // The files that a character's introduction needs: its figure, its icon and its voice.
    static void AddCardFiles(int32_t baseId, std::vector<std::string>& names);
    // Brings the files of drawn cards onto the device; the player sees the download.
    static void DownloadCards(const std::vector<std::shared_ptr<Http::Card::CardInfo>>& cards,
                              std::function<void()> callback);
};

}  // namespace Ivra::Scenes::Gacha

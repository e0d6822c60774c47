#pragma once

#include <functional>

namespace Ivra::Scenes::Common {

// Asks the player, once in the life of an installation, how the game is liked, and leads him to where he can say more.
class ReviewPopup {
public:
    // `callback` runs once, after the last dialog; at once when the player has been asked before. `isRare`: this counts
    // as the one time. `isPurchase`: thanks for a purchase instead of the question.
    static void CreateReviewPopUp(std::function<void()> callback, bool isRare, bool isPurchase);

private:
    static void Ask(std::function<void()> callback);
    static void AskForOpinion(std::function<void()> callback);
    static void AskForReview(std::function<void()> callback);
    static void ThankForPurchase(std::function<void()> callback);
};

}  // namespace Ivra::Scenes::Common

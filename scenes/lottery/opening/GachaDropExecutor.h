#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

namespace Ivra::Http::Gacha {
struct GachaExecResponse;
}

namespace Ivra::Scenes::Common {

// Plays the results of several lotteries one after the other, and comes back to the same scene each time. Whoever makes
// one holds it as a shared pointer; it lives on until the series is over.
class GachaDropExecutor : public std::enable_shared_from_this<GachaDropExecutor> {
public:
    using Result = std::shared_ptr<Http::Gacha::GachaExecResponse>;

    // A series is running. One that leads elsewhere, because the connection was lost, counts as over.
    static inline bool IsExecuting = false;

    explicit GachaDropExecutor(std::vector<Result> gachaResponses)
        : gachaResponses(gachaResponses.begin(), gachaResponses.end()) {}
    virtual ~GachaDropExecutor() = default;

    // `backScene` is where it starts, and returns to.
    void Execute(const std::string& backScene);

protected:
    virtual void _Execute() { Play(); }
    void Play();

private:
    static void ApplyRepository(const Result& result);
    void OnLeft();
    void End();

    std::deque<Result> gachaResponses;  // still to be played
    std::string backSceneName;
};

// The same for items that hold a lottery: the player sees each of them before it opens.
class ZavuveriOpenExecutor : public GachaDropExecutor {
public:
    struct Data {
        int32_t itemId;
        Result gachaExecResponse;
    };

    explicit ZavuveriOpenExecutor(const std::vector<Data>& datas);

protected:
    void _Execute() override;

private:
    std::deque<int32_t> itemIds;
};

}  // namespace Ivra::Scenes::Common

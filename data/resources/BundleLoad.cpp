/*
 * Loads a list of bundles in rounds until each has either arrived or failed by its own doing. The
 * callback for arrivals and the loop share one list of what is still missing. After a round with
 * failures, the bundles to blame are struck off and the rest are asked for again.
 */
#include "data/resources/BundleLoad.h"

#include <algorithm>
#include <memory>

#include "data/resources/ImageResourceManager.h"

namespace Ivra::Util {

using Ab::DataPtr;
using Datas = std::vector<DataPtr>;

namespace {

// The bundles that failed, for as long as it lives.
class Failures {
public:
    // The listener holds this object's address, hence no copies and the removal at the end. It
    // hears the failures of every loader, not just this one's.
    Failures()
        : id_(Ab::Manager::onLoadError.Add(
              [this](const std::string&, const DataPtr& data, const Ab::Exception&) { datas_.push_back(data); })) {}
    Failures(const Failures&) = delete;
    Failures& operator=(const Failures&) = delete;
    ~Failures() { Ab::Manager::onLoadError.Remove(id_); }

    bool IsEmpty() const { return datas_.empty(); }
    // A bundle is also lost when one that it depends on has failed.
    bool Concern(const DataPtr& data) const {
        const Datas needed = Ab::Manager::GetDependencyData(data);
        return std::ranges::any_of(datas_, [&](const DataPtr& failed) {
            return failed == data || std::ranges::find(needed, failed) != needed.end();
        });
    }

private:
    Datas datas_;
    Engine::ListenerId id_;
};

}  // namespace

Engine::Routine LoadBundles(Datas datas, bool async, Ab::Loader::Loaded take) {
    std::erase(datas, nullptr);
    const auto waiting = std::make_shared<Datas>(std::move(datas));
    const Ab::Loader::Loaded arrived = [waiting, take = std::move(take)](const DataPtr& data) {
        std::erase(*waiting, data);
        if (take) take(data);
    };
    while (!waiting->empty()) {
        const Failures failures;
        // A copy, because arrivals shorten the shared list during the load, while the whole round
        // has to be given back afterwards.
        const Datas asked = *waiting;
        const Engine::Ref<Ab::Loader> loader = Ab::Manager::Load(asked, arrived, async);
        while (loader && loader->IsRunning()) co_await Engine::NextFrame{};
        ImageResourceManager::UnLoad(asked);
        if (failures.IsEmpty()) break;  // done, or all loads were stopped
        // Say A, B and C are asked for, A arrives and B fails, ending the load. B is struck off
        // here, and the next round asks for C alone.
        std::erase_if(*waiting, [&](const DataPtr& data) { return failures.Concern(data); });
    }
}

}  // namespace Ivra::Util

#pragma once

#include <functional>
#include <string>
#include <vector>

#include "assets/bundles/Data.h"
#include "assets/bundles/Exception.h"
#include "engine/base/Event.h"
#include "engine/object/Component.h"
#include "engine/reflect/Record.h"

namespace ZLKIT::Ab {

class LoadRoutine;

// One entry in a loader's list, for all who asked for it before the loader came to it. What they want stands here and
// not in the entry, which other loaders may work on, too.
struct LoadRequest {
    DataPtr data;
    bool isDownloadOnly = true;  // nobody wants it opened
    bool retry = false;
    bool async = false;
    std::vector<std::function<void(const DataPtr&)>> onCompleted;
};
using LoadRequestPtr = std::shared_ptr<LoadRequest>;

// The list that a loader's routines share.
class LoadData {
public:
    // The next request to work on, or nothing.
    LoadRequestPtr Get() { return index_ < list_.size() ? list_[index_++] : nullptr; }
    // Joins a request for the same entry that still waits.
    void Add(LoadRequest request);
    void Clear();
    size_t Count() const { return list_.size(); }
    std::vector<DataPtr> DataList() const;

private:
    std::vector<LoadRequestPtr> list_;
    size_t index_ = 0;
};

// Works off a list of bundles with a fixed number of routines side by side. It is used again for the next list.
class Loader : public Engine::Component {
public:
    using Loaded = std::function<void(const DataPtr&)>;

    RECORD(Loader)
    static Loader* Create(Engine::Transform* root, float timeout, int retryNum, int routineNum = 5);

    // Queues an entry, by default with what it depends on. `dlgt` runs once, when all of these are there; it never runs
    // after a failure.
    void Request(const DataPtr& data, Loaded dlgt = {}, bool dl_only = false, bool async = false,
                 bool dependency = true);
    void Request(const std::vector<DataPtr>& datas, const Loaded& dlgt = {}, bool dl_only = false, bool async = false);

    // Ends the work on the list; what wasn't begun is dropped. A loader without work takes no notice.
    void Abort();
    void Exit() { Abort(); }
    // Goes on after a failure, with the next entry.
    void Retry();

    float Progress() const;
    size_t DataNum() const { return loadData->Count(); }
    int LoadedNum() const;
    bool IsBusy() const;  // a routine is at work
    bool IsDone() const { return !IsBusy(); }
    bool IsRunning() const { return isRunning_; }  // from the first request until the list has been worked off
    bool IsError() const;
    std::vector<DataPtr> DataList() const { return loadData->DataList(); }

    // May run several times for one list: once for each routine that finds nothing left.
    Engine::Event<> onFinished;
    // The routines wait until they are told to go on or to stop.
    Engine::Event<const std::string&, const DataPtr&, const Exception&> onError;
    Engine::Event<const std::string&, const DataPtr&, const Exception&> onFailedWrite;

protected:
    void OnFrame() override;
    // A small file takes much less than a frame, so downloads go on within it for a while.
    void OnLateFrame() override;

private:
    void Queue(const DataPtr& data, Loaded dlgt, bool dl_only, bool async);
    void OnRoutineFinished();
    void OnFailedRead(const std::string& url, const DataPtr& data, const Exception& error);

    std::vector<LoadRoutine*> routine;
    std::vector<Engine::RoutineHandle> running_;  // what each of them is at
    std::shared_ptr<LoadData> loadData = std::make_shared<LoadData>();
    bool isRunning_ = false;
};

}  // namespace ZLKIT::Ab

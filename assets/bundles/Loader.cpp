#include "assets/bundles/Loader.h"

#include <algorithm>
#include <chrono>
#include <numeric>
#include <set>
#include <thread>

#include "assets/bundles/LoadRoutine.h"
#include "assets/bundles/Manager.h"
#include "engine/frame/Runtime.h"

namespace ZLKIT::Ab {

void LoadData::Add(LoadRequest request) {
    const auto waiting = std::find_if(list_.begin() + static_cast<std::ptrdiff_t>(index_), list_.end(),
                                      [&](const auto& other) { return other->data == request.data; });
    if (waiting == list_.end()) {
        list_.push_back(std::make_shared<LoadRequest>(std::move(request)));
        return;
    }
    LoadRequest& joined = **waiting;
    joined.isDownloadOnly = joined.isDownloadOnly && request.isDownloadOnly;
    joined.retry = joined.retry || request.retry;
    joined.async = joined.async || request.async;
    std::move(request.onCompleted.begin(), request.onCompleted.end(), std::back_inserter(joined.onCompleted));
}

void LoadData::Clear() {
    list_.clear();
    index_ = 0;
}

std::vector<DataPtr> LoadData::DataList() const {
    std::vector<DataPtr> datas;
    for (const auto& request : list_) datas.push_back(request->data);
    return datas;
}

Loader* Loader::Create(Engine::Transform* root, float timeout, int retryNum, int routineNum) {
    auto* loader = Engine::SceneObject::Create("ab_loader", root)->AddComponent<Loader>();
    for (int i = 0; i < routineNum; ++i) {
        auto* added = loader->gameObject->AddComponent<LoadRoutine>();
        added->Setup(loader->loadData, timeout, retryNum);
        added->onFinished = [loader] { loader->OnRoutineFinished(); };
        added->onFailedRead = [loader](const auto& url, const auto& data, const auto& error) {
            loader->OnFailedRead(url, data, error);
        };
        added->onFailedWrite = [loader](const auto& path, const auto& data, const auto& error) {
            loader->onFailedWrite.Invoke(path, data, error);
        };
        loader->routine.push_back(added);
    }
    loader->running_.resize(loader->routine.size());
    return loader;
}

void Loader::Request(const DataPtr& data, Loaded dlgt, bool dl_only, bool async, bool dependency) {
    if (!data) return;
    std::vector<DataPtr> needed = dependency ? Manager::GetDependencyData(data) : std::vector<DataPtr>();
    if (needed.empty()) return Queue(data, std::move(dlgt), dl_only, async);
    needed.push_back(data);
    auto pending = std::make_shared<std::multiset<DataPtr>>(needed.begin(), needed.end());
    const Loaded completed = [pending, data, dlgt = std::move(dlgt)](const DataPtr& one) {
        if (const auto found = pending->find(one); found != pending->end()) pending->erase(found);
        if (pending->empty() && dlgt) dlgt(data);
    };
    for (const DataPtr& one : needed) Queue(one, completed, dl_only, async);
}

void Loader::Request(const std::vector<DataPtr>& datas, const Loaded& dlgt, bool dl_only, bool async) {
    for (const DataPtr& data : datas) Request(data, dlgt, dl_only, async);
}

void Loader::Queue(const DataPtr& data, Loaded dlgt, bool dl_only, bool async) {
    Manager::CheckState(data);
    LoadRequest request{data, dl_only, /*retry=*/true, async, {}};
    if (dlgt) request.onCompleted.push_back(std::move(dlgt));
    isRunning_ = true;
    loadData->Add(std::move(request));
    if (!dl_only) ++data->refcount;
}

void Loader::Abort() {
    for (LoadRoutine* one : routine) one->Abort();
}

void Loader::Retry() {
    for (LoadRoutine* one : routine) one->Retry();
}

float Loader::Progress() const {
    if (loadData->Count() == 0) return 1;
    const float done = std::accumulate(routine.begin(), routine.end(), 0.f,
                                       [](float sum, const LoadRoutine* one) { return sum + one->TotalProgress(); });
    return done / static_cast<float>(loadData->Count());
}

int Loader::LoadedNum() const {
    return std::accumulate(routine.begin(), routine.end(), 0,
                           [](int sum, const LoadRoutine* one) { return sum + one->LoadedCounter(); });
}

bool Loader::IsBusy() const { return std::any_of(routine.begin(), routine.end(), std::mem_fn(&LoadRoutine::IsBusy)); }

bool Loader::IsError() const { return std::any_of(routine.begin(), routine.end(), std::mem_fn(&LoadRoutine::IsError)); }

void Loader::OnFrame() {
    if (loadData->Count() == 0) return;
    for (size_t i = 0; i < routine.size(); ++i) {
        if (!routine[i]->IsBusy()) running_[i] = routine[i]->StartRoutine(routine[i]->Run());
    }
}

void Loader::OnLateFrame() {
    OnFrame();  // there may be a new list since then
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::microseconds kMost{8000}, kPause{200};
    const auto end = Clock::now() + kMost;
    while (std::ranges::any_of(routine, &LoadRoutine::IsFetching) && Clock::now() < end) {
        std::this_thread::sleep_for(kPause);
        for (size_t i = 0; i < routine.size(); ++i) {
            if (routine[i]->IsFetching()) Engine::Runtime::Instance().StepAgain(running_[i]);
        }
    }
}

void Loader::OnRoutineFinished() {
    if (IsBusy()) return;
    for (LoadRoutine* one : routine) one->Clear();
    loadData->Clear();
    isRunning_ = false;
    onFinished.Invoke();
}

void Loader::OnFailedRead(const std::string& url, const DataPtr& data, const Exception& error) {
    for (LoadRoutine* one : routine) one->Pause();
    onError.Invoke(url, data, error);
}

}  // namespace ZLKIT::Ab

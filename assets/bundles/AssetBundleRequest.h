#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "engine/assets/Resources.h"
#include "engine/frame/Time.h"

namespace ZLKIT::Ab {

// Assets that are being taken out of a loaded bundle in the background. Its owner looks once per frame.
template <class T>
class AssetBundleRequest {
public:
    virtual ~AssetBundleRequest() = default;
    virtual std::vector<T> allAssets() const = 0;
    virtual bool isDone() const = 0;
    virtual float progress() const = 0;
    T asset() const {
        auto all = allAssets();
        return all.empty() ? T() : std::move(all.front());
    }
    bool keepWaiting() const { return !isDone(); }
};

// The engine loads them.
template <class T>
class AssetBundleRequestEngine : public AssetBundleRequest<T> {
public:
    explicit AssetBundleRequestEngine(std::vector<Engine::LoadingHandle<T>> requests)
        : requests_(std::move(requests)) {}

    std::vector<T> allAssets() const override {
        std::vector<T> assets;
        for (const auto& request : requests_) {
            if (request->result) assets.push_back(request->result);
        }
        return assets;
    }
    bool isDone() const override { return CountDone() == requests_.size(); }
    float progress() const override {
        return requests_.empty() ? 1 : static_cast<float>(CountDone()) / static_cast<float>(requests_.size());
    }

private:
    size_t CountDone() const {
        return static_cast<size_t>(
            std::count_if(requests_.begin(), requests_.end(), [](const auto& request) { return request->isDone; }));
    }

    std::vector<Engine::LoadingHandle<T>> requests_;
};

// Stands in when there is nothing to load: done without an asset, after a moment.
template <class T>
class AssetBundleRequestMock : public AssetBundleRequest<T> {
public:
    static constexpr float LOAD_TIME = 0.1f;  // seconds

    std::vector<T> allAssets() const override { return {}; }
    bool isDone() const override { return Elapsed() > LOAD_TIME; }
    float progress() const override { return std::clamp(Elapsed() / LOAD_TIME, 0.f, 1.f); }

private:
    float Elapsed() const { return static_cast<float>(Engine::Time::UnscaledNow() - startTime_); }

    double startTime_ = Engine::Time::UnscaledNow();
};

}  // namespace ZLKIT::Ab

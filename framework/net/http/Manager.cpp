#include "framework/net/http/Manager.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/base/Log.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/http/Request.h"

namespace ZLKIT::Http {

void Manager::Add(const std::shared_ptr<Request>& request) {
    const auto has = [&](const Requests& list) { return std::find(list.begin(), list.end(), request) != list.end(); };
    if (!request || has(addRequests) || has(requestList)) return;
    addRequests.push_back(request);
    request->onFinished.Add(OnFinished);
}

void Manager::Remove(const std::shared_ptr<Request>& request) {
    if (request) removeRequests.push_back(request);
}

void Manager::Abort(const std::shared_ptr<Request>& request) { request->Abort(); }

void Manager::Clear() {
    for (const auto& request : Requests(requestList)) {
        request->Abort();
        Remove(request);
    }
}

void Manager::OnFrame() {
    std::move(addRequests.begin(), addRequests.end(), std::back_inserter(requestList));
    addRequests.clear();
    // New requests wait in addRequests and finished ones in removeRequests, so the list stays as it is during the walk.
    for (const auto& request : requestList) {
        try {
            request->Execute();
        } catch (const std::exception& error) {
            // A listener failed. The others go on, and its request ends rather than failing again in every frame.
            Engine::Log::Exception(error);
            request->Exit();
        }
    }
    for (const auto& request : std::exchange(removeRequests, {})) {
        if (std::erase(requestList, request)) request->DropHandlers();
    }
}

void Manager::OnSingletonDestroy() {
    for (Requests* list : {&requestList, &addRequests}) {
        for (const auto& request : std::exchange(*list, {})) {
            request->Abort();
            request->DropHandlers();
        }
    }
    Request::waitTime = 0;
}

}  // namespace ZLKIT::Http

REGISTER_COMPONENT(ZLKIT::Http::Manager)

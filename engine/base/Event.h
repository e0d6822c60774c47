#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <list>
#include <memory>

#include "engine/object/Object.h"

namespace Engine {

// Names one listener of one event, for its removal. 0 is none.
using ListenerId = uint64_t;

// Something that others want to hear of: calls its listeners in the order in which they were added.
//
//   button->onClick.Add([this] { Close(); });              the owner outlives the button
//   button->onClick.AddListener(this, [this] { Close(); });  ends with this component
//
// While it runs, listeners may add and remove listeners, and even destroy the event's owner: new ones wait for the next
// time, removed ones are not called any more.
template <class... Args>
class Event {
public:
    using Listener = std::function<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event() { Clear(); }

    ListenerId Add(Listener listener) { return Append(std::move(listener), false, nullptr); }
    // Ends with `owner`: a component or a scene object.
    ListenerId AddListener(const Object* owner, Listener listener) { return Append(std::move(listener), true, owner); }
    void Remove(ListenerId id) {
        RemoveIf([id](const Entry& entry) { return entry.id == id; });
    }
    // Removes all that AddListener added for this owner.
    void RemoveListeners(const Object* owner) {
        RemoveIf([owner](const Entry& entry) { return entry.isOwned && entry.owner == owner; });
    }
    void Clear() {
        RemoveIf([](const Entry&) { return true; });
    }
    bool HasListeners() const {
        return list_ && std::any_of(list_->entries.begin(), list_->entries.end(), std::mem_fn(&Entry::IsCalled));
    }

    void Invoke(Args... args) const {
        if (!list_ || list_->entries.empty()) return;
        const std::shared_ptr<List> list = list_;  // the event itself may be gone before the last listener returns
        const Running running(*list);
        const ListenerId last = list->lastId;
        for (const Entry& entry : list->entries) {
            if (entry.id > last) break;
            if (entry.IsCalled()) entry.listener(args...);
        }
    }

private:
    struct Entry {
        ListenerId id;
        Listener listener;
        bool isOwned;
        Ref<const Object> owner;
        bool isRemoved = false;

        bool IsCalled() const { return !isRemoved && (!isOwned || owner); }
    };
    struct List {
        std::list<Entry> entries;  // a listener must not move while it runs
        ListenerId lastId = 0;
        int depth = 0;
    };
    struct Running {
        explicit Running(List& list) : list(list) { ++list.depth; }
        ~Running() {
            if (--list.depth == 0) list.entries.remove_if(std::not_fn(std::mem_fn(&Entry::IsCalled)));
        }
        List& list;
    };

    ListenerId Append(Listener listener, bool isOwned, const Object* owner) {
        if (!list_) list_ = std::make_shared<List>();
        list_->entries.push_back({++list_->lastId, std::move(listener), isOwned, owner});
        return list_->lastId;
    }
    template <class Fits>
    void RemoveIf(const Fits& fits) {
        if (!list_) return;
        if (list_->depth == 0) {
            list_->entries.remove_if(fits);
            return;
        }
        for (Entry& entry : list_->entries) entry.isRemoved |= fits(entry);
    }

    std::shared_ptr<List> list_;
};

}  // namespace Engine

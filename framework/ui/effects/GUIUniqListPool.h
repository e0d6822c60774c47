/*
 * Lends objects out and takes them back for reuse. Get hands over an idle object or makes one;
 * Release runs the clean-up and makes it idle again, so the caller must drop its reference then.
 * The list version keeps one such pool for each element type.
 */
#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <vector>

#include "engine/base/Log.h"

// Things that are used for a moment, again and again, so that they need no new memory each time.
template <class T>
class GUIUniqObjectPool {
public:
    using Action = std::function<void(T&)>;

    GUIUniqObjectPool(Action actionOnGet, Action actionOnRelease)
        : m_ActionOnGet(std::move(actionOnGet)), m_ActionOnRelease(std::move(actionOnRelease)) {}

    T& Get() {
        // A deque that grows at its end leaves its elements where they are, so pointers and
        // references already given out stay valid.
        if (m_Stack.empty()) m_Stack.push_back(&all_.emplace_back());
        T& element = *m_Stack.back();
        m_Stack.pop_back();
        if (m_ActionOnGet) m_ActionOnGet(element);
        return element;
    }
    void Release(T& element) {
        // Listed twice, one object would be lent to two users at once.
        if (std::find(m_Stack.begin(), m_Stack.end(), &element) != m_Stack.end()) {
            Engine::Log::Error("Internal error. Trying to destroy object that is already released to pool.");
            return;
        }
        if (m_ActionOnRelease) m_ActionOnRelease(element);
        m_Stack.push_back(&element);
    }

    size_t countAll() const { return all_.size(); }
    size_t countActive() const { return countAll() - countInactive(); }
    size_t countInactive() const { return m_Stack.size(); }

private:
    std::deque<T> all_;
    std::vector<T*> m_Stack;  // the idle ones
    Action m_ActionOnGet, m_ActionOnRelease;
};

// Lists for passing use; they come empty.
template <class T>
class GUIUniqListPool {
public:
    static std::vector<T>& Get() { return s_ListPool.Get(); }
    static void Release(std::vector<T>& toRelease) { s_ListPool.Release(toRelease); }

private:
    // Clearing keeps a list's memory for the next user.
    static inline GUIUniqObjectPool<std::vector<T>> s_ListPool{nullptr, [](std::vector<T>& list) { list.clear(); }};
};

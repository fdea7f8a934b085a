#pragma once

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/core/Handle.h"

namespace Engine {

// Names one registration of one handler, so that it can be taken back.
using Subscription = std::uint64_t;

// Logs the exception now being handled. A handler's type tells where it was written.
void ReportFailedHandler(const std::type_info& handler);

// A list of handlers called in the order in which they subscribed. Raising walks a snapshot, so a handler
// may add or remove itself or others; a handler added twice is called twice. Subscribing is safe from any
// thread. A handler given with its owner is dropped when the owner goes. One that throws is logged and keeps
// nobody else from hearing.
template <class... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;

    Subscription Subscribe(Handler handler) { return Add({0, std::move(handler), nullptr}); }

    template <class Owner>
    Subscription Subscribe(Handle<Owner> owner, Handler handler) {
        return Add({0, std::move(handler), [owner] { return static_cast<bool>(owner); }});
    }

    void Unsubscribe(Subscription subscription) {
        Change([&](List& list) {
            std::erase_if(list, [&](const Entry& entry) { return entry.id == subscription; });
        });
    }

    void Clear() {
        Change([](List& list) { list.clear(); });
    }
    // Whether anybody would hear it.
    bool HasHandlers() const {
        const std::shared_ptr<const List> all = Snapshot();
        return all && !std::ranges::all_of(*all, &Entry::HasGone);
    }

    void Raise(Args... args) const {
        const std::shared_ptr<const List> snapshot = Snapshot();
        if (!snapshot) return;
        for (const Entry& entry : *snapshot) {
            if (entry.HasGone()) continue;
            try {
                entry.handler(args...);
            } catch (...) {
                ReportFailedHandler(entry.handler.target_type());
            }
        }
    }
    void operator()(Args... args) const { Raise(args...); }

private:
    struct Entry {
        Subscription id;
        Handler handler;
        std::function<bool()> isOwnerAlive;

        bool HasGone() const { return isOwnerAlive && !isOwnerAlive(); }
    };
    using List = std::vector<Entry>;

    Subscription Add(Entry entry) {
        static std::atomic<Subscription> lastId = 0;
        entry.id = ++lastId;
        Change([&](List& list) {
            std::erase_if(list, std::mem_fn(&Entry::HasGone));
            list.push_back(entry);
        });
        return entry.id;
    }

    std::shared_ptr<const List> Snapshot() const {
        std::lock_guard lock(mutex);
        return entries;
    }

    // Replaces the whole list, so that a raise under way on any thread sees the old one or the new one.
    template <class Edit>
    void Change(Edit edit) {
        // What its handlers hold may change this event as it goes, so the old list outlives the lock.
        std::shared_ptr<const List> before;
        std::lock_guard lock(mutex);
        auto list = entries ? std::make_shared<List>(*entries) : std::make_shared<List>();
        edit(*list);
        before = std::exchange(entries, list->empty() ? nullptr : std::move(list));
    }

    mutable std::mutex mutex;
    std::shared_ptr<const List> entries;
};

}  // namespace Engine

#pragma once

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "platform/notifications/DesktopNotices.h"
#include "platform/notifications/Notification.h"

namespace Vuderaz::Platform {

// What the player sees of notifications now, in a corner of the desktop; without one they stand in the log.
// Those of a group share a notice.
class DisplayedNotifications {
public:
    // One of the same id gives way.
    void Show(const std::string& id, const Notification& notification);
    void Clear(const std::string& id);
    void ClearAll();

    bool Shows(const std::string& id) const { return !PlaceOf(id).empty(); }

    // Lets clocks go on, and hears of touches. Called now and then.
    void Refresh();
    // The player has touched this one, which is gone now.
    Engine::Event<const std::string&, const Notification&> touched;

private:
    using All = Engine::OrderedMap<std::string, Notification>;
    struct Notice {
        All notifications;  // by id
        std::optional<std::uint32_t> number{};
        std::string text{};  // as it was last written
    };

    static DesktopNotices::Notice Compose(const All& notifications);
    void Write(Notice& notice, bool isQuiet);
    std::string PlaceOf(const std::string& id) const;

    Engine::OrderedMap<std::string, Notice> notices;  // by group, or else by id
    DesktopNotices desktop;
    std::int64_t refreshedAt = 0;  // seconds since 1970
};

}  // namespace Vuderaz::Platform

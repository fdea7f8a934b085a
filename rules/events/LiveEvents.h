#pragma once

#include <map>
#include <memory>
#include <string>
#include <typeindex>

#include "rules/events/EventCalendar.h"

namespace Rules {

// Which live events take place when, and what each holds: a file of its name in tables/events, which whoever
// runs the event reads as a record of their own. A fault there switches off that event and no other.
class LiveEvents {
public:
    LiveEvents();

    // None if the file can't be used, which the log tells once. Include "rules/events/EventInfo.h" to call
    // it:
    //
    //     const auto* info = rules.events.Find<DropZoneInfo>("drop-zone");
    template <class Info>
    const Info* Find(const std::string& event) const;

    EventCalendar calendar;

private:
    std::map<std::string, std::string> files;
    // As they were read, by the kind of record.
    mutable std::map<std::type_index, std::shared_ptr<const void>> infos;
};

}  // namespace Rules

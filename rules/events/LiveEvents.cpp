/*
 * Loads the texts in tables/events under the last part of their names; Find parses them later,
 * when asked.
 */
#include "rules/events/LiveEvents.h"

#include "engine/storage/Content.h"

namespace Rules {

LiveEvents::LiveEvents() {
    const Engine::Content& content = Engine::Content::Current();
    for (const std::string& name : content.List("tables/events"))
        files[name.substr(name.rfind('/') + 1)] = content.Text(name).value_or("");
}

}  // namespace Rules

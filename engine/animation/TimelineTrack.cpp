/*
 * Builds a track from data: its kind is looked up among the registered readers, and the one found
 * creates and fills it.
 */
#include "engine/animation/TimelineTrack.h"
#include "engine/data/ReadData.h"

namespace Engine {

TimelineTracks::Track TimelineTracks::Read(std::string_view kind, const Json& json,
                                           References& references) const {
    const auto known = kinds.find(kind);
    if (known == kinds.end()) throw DataError("there is no such kind of track");
    return known->second(json, references);
}

}  // namespace Engine

#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/core/Service.h"
#include "engine/data/DataReader.h"

namespace Engine {

// One row of a timeline: what happens to an object as its time passes. It is read from data for each timeline
// that plays it, so it may keep what it finds there.
class TimelineTrack {
public:
    virtual ~TimelineTrack() = default;

    // When the last thing in it ends.
    virtual float Length() const = 0;
    // The timeline begins to play. Paths in data lead from `top`, its object.
    virtual void Begin(SceneObject&) {}
    // Brings everything to where it is at a moment. Moments may be skipped, or come again.
    virtual void Show(float time) = 0;
    // The timeline has stopped.
    virtual void End() {}
};

// The kinds of track that timelines may hold besides those that all know, by their class's name.
class TimelineTracks : public Service<TimelineTracks> {
public:
    using Track = std::unique_ptr<TimelineTrack>;

    template <class T>
    void Add() {
        kinds[std::string(Detail::SpelledType<T>())] = [](const Json& json, References& references) -> Track {
            auto track = std::make_unique<T>();
            DataReader(DataReader::UnknownMembers::Refused, &references).Read(json, *track);
            return track;
        };
    }
    Track Read(std::string_view kind, const Json& json, References& references) const;

private:
    std::map<std::string, Track (*)(const Json&, References&), std::less<>> kinds;
};

}  // namespace Engine

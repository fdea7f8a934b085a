#pragma once

#include <string>

#include "engine/async/Task.h"
#include "engine/core/DateTime.h"
#include "engine/core/Name.h"
#include "protocol/Timestamps.h"

namespace protos {
class Match3FinishResponse;
class StartupResponse;
}  // namespace protos

namespace Game {

// Something that comes and goes by the server's calendar. Each kind derives its own in a folder of its own,
// and takes its name in LiveEvents.cpp: copy game/events/popcorn. The game holds the run that the server
// told of last, and knows none when it begins.
class LiveEvent {
public:
    // The feature, a FeatureNames value, says when it opens to the player.
    explicit LiveEvent(std::string feature) : feature(std::move(feature)) {}
    virtual ~LiveEvent() = default;

    const std::string& Feature() const { return feature; }
    bool IsOpen() const;
    // It takes place now, and the player takes part.
    virtual bool IsOn() const;

    // The name of its run, "drop-zone-728"; empty when none is known.
    const std::string& Run() const { return run; }
    // By this device's clock.
    Engine::DateTime EndsAt() const { return endsAt; }
    // What its button at home counts. Nothing is shown for 0.
    virtual int Count() const { return 0; }
    // Whether the button has a mark instead, as there is something to look at.
    virtual bool HasNews() const { return false; }
    // The dialog in which the player sees it for the first time; none once they have.
    virtual std::string FirstLook() const { return {}; }

    // What the player has got there since home showed it last, and flies to its button: see EventPoints.
    virtual int NewPoints() const { return 0; }
    virtual Engine::Name PictureOfPoints() const { return {}; }
    virtual void ShowAtHome() {}

    // None is known any more.
    virtual void Forget() { run.clear(); }
    // Whether home asks for it when the player comes there: one may have begun. Where no other answer tells
    // how far the player is, it always does.
    virtual bool IsOutOfDate() const { return !IsOn(); }

    // --- What the server says, each time whole

    // From now on it also hears answers and news of its own.
    virtual void Listen() {}
    virtual void Take(const protos::StartupResponse& told) = 0;
    virtual void Take(const protos::Match3FinishResponse& answer) = 0;
    // Asks for the run that takes place now. What the server refuses leaves the event out until the next
    // time.
    virtual Engine::Task<> Ask() = 0;

protected:
    // Messages of events have a name, a beginning and an end. One without a name says that none takes place.
    template <class Message>
    void Hold(const Message& event) {
        if constexpr (requires { event.end_time(); }) {
            Hold(event.id(), Protocol::ToDateTime(event.end_time()),
                 Protocol::ToDateTime(event.start_time()));
        } else {
            Hold(event.id(), Protocol::ToDateTime(event.end_time_utc()),
                 Protocol::ToDateTime(event.start_time_utc()));
        }
    }
    // Without a beginning it has begun.
    void Hold(const std::string& newRun, Engine::DateTime serversEnd, Engine::DateTime serversBegin = {});

    // By this device's clock.
    Engine::DateTime BeginsAt() const { return beginsAt; }

private:
    const std::string feature;
    std::string run;
    Engine::DateTime beginsAt, endsAt;
};

}  // namespace Game

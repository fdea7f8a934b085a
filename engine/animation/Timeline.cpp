/*
 * Reads a timeline's JSON into tracks and timed calls and plays them against one clock. Load runs
 * the Reader once and keeps the result until Unload. Play begins the tracks; each Advance then
 * moves time on, shows the tracks at that time, makes the calls that are due and ends at the
 * length. Tracks and calls may stop, move or unload this very timeline, so End and SetTime raise
 * the jumps counter, which running loops compare, and loops over the tracks hold the list they
 * walk.
 */
#include "engine/animation/Timeline.h"

#include <algorithm>
#include <cctype>

#include "engine/animation/AnimationMoves.h"
#include "engine/animation/Animator.h"
#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/scene/World.h"
#include "engine/storage/Content.h"

namespace Engine {
namespace {

// Moves objects as a clip does. What it moved goes back when the timeline is hidden.
class MovesTrack : public TimelineTrack {
public:
    explicit MovesTrack(AnimationMoves moves) : moves(std::move(moves)) {}
    // Runs once the timeline has dropped its tracks in Unload and no loop holds the list any more.
    ~MovesTrack() override { objects.PutBack(); }

    float Length() const override { return moves.Length(); }
    void Begin(SceneObject& top) override { places = objects.Find(moves, top, "The timeline"); }
    void Show(float time) override { objects.Pose(moves, places, time); }

private:
    AnimationMoves moves;
    MovedObjects objects;
    MovedObjects::Places places;
};

// Plays the states of one animator.
class StatesTrack : public TimelineTrack {
public:
    StatesTrack(const Json& json, const DataReader& reader, const Json& path) {
        reader.Read(path, animator);
        for (const Json& key : json) {
            DataReader::Expect(key.is_array() && key.size() == 2, "a key is [time, state]");
            keys.emplace_back(ReadAs<float>(key[0]), ReadAs<Name>(key[1]));
        }
        std::ranges::stable_sort(keys, {}, &std::pair<float, Name>::first);
    }

    // How long the last state plays isn't counted, so without a given length or something longer
    // beside it the timeline ends as that state begins.
    float Length() const override { return keys.empty() ? 0 : keys.back().first; }
    // No key has this index, so the next Show plays the state due then, even if it was the last
    // one shown before.
    void Begin(SceneObject&) override { shown = -1; }
    void Show(float time) override {
        // The last key at or before the time is current. With keys at 0 and 2, time 2.5 gives
        // index 1; before the first key it is -1 and nothing plays.
        const auto after = std::ranges::upper_bound(keys, time, {}, &std::pair<float, Name>::first);
        const int current = static_cast<int>(after - keys.begin()) - 1;
        // Goes on only when another key becomes current, since the Advance below would otherwise
        // add its time again in each Show.
        if (std::exchange(shown, current) == current || current < 0 || !animator) return;
        const auto& [begins, state] = keys[current];
        animator->Play(state);
        // A state entered late, by a jump or a long frame, catches up: a key at 2 and time 2.5
        // advance it by 0.5.
        animator->Advance(time - begins);
    }

private:
    Handle<Animator> animator;
    std::vector<std::pair<float, Name>> keys;
    int shown = -1;
};

// An object that is active for a while is one that is moved: its activity goes up and down.
AnimationTrack ActiveTrack(const std::string& path, const Json& json) {
    const auto span = ReadAs<std::vector<float>>(json);
    DataReader::Expect(span.size() == 1 || span.size() == 2, "a time belongs here, or two: [from, until]");
    // A curve's first value holds up to its time, and who is there from 0 on is there at 0.
    std::vector<Curve::Key> keys{{std::min(span[0], 0.0f) - 1, 0}, {span[0], 0}, {span[0], 1}};
    // Two keys at one time make a step: [0.5, 3] gives (-1, 0), (0.5, 0), (0.5, 1), (3, 1), (3,
    // 0). With a single time the object stays active.
    if (span.size() == 2) keys.insert(keys.end(), {{span[1], 1}, {span[1], 0}});
    return {path, AnimatedProperty::Active, Curve(std::move(keys))};
}

}  // namespace

// Reads the data with the objects at hand that it speaks of.
class Timeline::Reader : public References {
public:
    explicit Reader(Timeline& timeline) : timeline(timeline) {}

    // Looks the object up at once instead of waiting, so a wrong path makes the whole timeline
    // fail while it is read.
    void WhenAllStand(const std::string& path, std::function<void(SceneObject&)> use) override {
        SceneObject* object = timeline.Object().Find(path);
        if (!object) throw DataError("there is no object '" + path + "'");
        use(*object);
    }

    void Read(const Json& json) {
        DataReader::Expect(json.is_object(), "an object belongs here");
        for (const auto& [key, value] : json.items())
            DataReader::Within(key, [&, &key = key, &value = value] { ReadMember(key, value); });
        // "moves" and "active" both fill moves, so their one track is made after all members are
        // read. It stands last in the list and is shown after the others.
        if (!moves.tracks.empty() || !moves.sprites.empty())
            timeline.tracks->push_back(std::make_unique<MovesTrack>(std::move(moves)));
        // SetTime does a binary search in the calls and MakeCalls walks them in order, so they
        // must be sorted. Calls of the same time keep the order of the file.
        std::ranges::stable_sort(timeline.calls, {}, &Call::at);
        // A given length stands even when tracks or calls reach further; time then stops short of
        // them.
        if (json.contains("length")) return;
        for (const auto& track : *timeline.tracks) Reach(track->Length());
        if (!timeline.calls.empty()) Reach(timeline.calls.back().at);
    }

private:
    void ReadMember(const std::string& key, const Json& value) {
        if (key == "length") return reader.Read(value, timeline.length);
        if (key == "moves") return ReadFrom(value, moves);
        if (key == "calls") return ReadCalls(value);
        if (key == "active" || key == "states") {
            for (const auto& [path, row] : value.items()) {
                DataReader::Within(path, [&, &path = path, &row = row] {
                    if (key == "active") return moves.tracks.push_back(ActiveTrack(path, row));
                    timeline.tracks->push_back(std::make_unique<StatesTrack>(row, reader, path));
                });
            }
            return;
        }
        DataReader::Expect(std::isupper(static_cast<unsigned char>(key.front())),
                           "a timeline has nothing of this name");
        const auto add = [&](const Json& track) {
            timeline.tracks->push_back(TimelineTracks::Current().Read(key, track, *this));
        };
        // A list means several tracks, so the data of a single one can't itself be a bare list.
        if (!value.is_array()) return add(value);
        for (const Json& track : value) add(track);
    }

    void ReadCalls(const Json& json) {
        for (const Json& call : json) {
            DataReader::Expect(call.is_array() && call.size() == 2, "a call is [time, \"Path:Operation\"]");
            Call& added = timeline.calls.emplace_back();
            reader.Read(call[0], added.at);
            reader.Read(call[1], added.event);
        }
    }

    void Reach(float end) { timeline.length = std::max(timeline.length, end); }

    Timeline& timeline;
    DataReader reader{DataReader::UnknownMembers::Refused, this};
    AnimationMoves moves;
};

void Timeline::Load() {
    if (isLoaded) return;
    // One that is broken ends as soon as it is played, so that nobody waits for ever.
    const std::string fault = Fault();
    if (!fault.empty()) LogError("'" + Object().Name() + "' can't play " + fault);
    // Set after Fault, which clears it through Unload, and set even when there was a fault: the
    // length is then 0 and the file isn't read again at each Play.
    isLoaded = true;
}

// Reads everything afresh and leaves isLoaded false, so a later Load reads once more. Asking while
// the timeline plays drops its running tracks.
std::string Timeline::Fault() {
    Unload();
    const std::string file = "timelines/" + timeline;
    try {
        const std::optional<std::string> text = Content::Current().Text(file);
        if (!text) throw DataError("there is no such file");
        Reader(*this).Read(ParseJson(*text));
    } catch (const DataError& error) {
        Unload();
        return error.Within(file).what();
    }
    return {};
}

void Timeline::Unload() {
    isLoaded = isUnderWay = false;
    calls.clear();
    length = 0;
    // A new list instead of an emptied one, so that a loop holding the old one can finish its
    // walk.
    tracks = std::make_shared<std::vector<TimelineTracks::Track>>();
}

void Timeline::SetTimeline(const std::string& name) {
    // Ends the old timeline while its tracks are still there. A listener that plays it again here
    // still loads the old name, which the Unload below drops.
    Stop();
    timeline = name;
    Unload();
    // Whoever heard that it stopped may have played it again.
    if (isPlaying) Play();
}

float Timeline::Duration() {
    Load();
    return length;
}

void Timeline::Play() {
    Load();
    isPlaying = true;
    // Out of play nothing moves it yet, but isPlaying stays set, so WhenEnabled calls Play again.
    if (IsInPlay()) StartMoving();
    // One that was paused goes on without beginning its tracks again.
    if (isUnderWay) return;
    isUnderWay = true;
    // After a natural end time still equals the length, so it begins anew. A time set earlier by
    // SetTime is kept.
    if (time >= length) time = 0;
    for (const auto held = tracks; const auto& track : *held) track->Begin(Object());
    SetTime(Time());
}

void Timeline::Pause() {
    isPlaying = false;
    StopMoving();
}

void Timeline::Stop() {
    // Set before End, so that a listener who plays it again begins at 0.
    time = 0;
    if (isUnderWay || isPlaying) End();
}

void Timeline::End() {
    Pause();
    isUnderWay = false;
    ++jumps;
    for (const auto held = tracks; const auto& track : *held) track->End();
    // Raised last, when all is at rest, since a listener may play it again or hide the object.
    World::Guard(Object(), [this] { stopped(); });
}

void Timeline::SetTime(float seconds) {
    Load();
    ++jumps;
    time = std::clamp(seconds, 0.0f, length);
    // The first call at or after the time comes next: with calls at 0.5 and 3, a jump to 0.5
    // leaves both to be made, a jump to 1 only the second.
    nextCall = std::ranges::lower_bound(calls, Time(), {}, &Call::at) - calls.begin();
    if (isUnderWay) Show();
}

// What a track brings or hides may stop the timeline, or lead it elsewhere.
void Timeline::Show() {
    const std::uint32_t jumpsBefore = jumps;
    for (const auto held = tracks; const auto& track : *held) {
        // Once something has jumped, the remaining tracks are left out, as the timeline may have
        // ended or already been shown at another time.
        if (jumps == jumpsBefore) track->Show(Time());
    }
}

void Timeline::Advance(float seconds) {
    if (!isPlaying) return;
    // Held at the length, so that calls at the very end are still made before End: with length 4,
    // 3.9 and 0.2 give 4.
    time = std::min<double>(time + seconds, length);
    Show();
    MakeCalls();
    // Asked again, since tracks or calls may have paused, ended or unloaded it meanwhile.
    if (isPlaying && isUnderWay && time >= length) End();
}

// A call may stop the timeline, or lead it elsewhere.
void Timeline::MakeCalls() {
    const std::uint32_t jumpsBefore = jumps;
    while (isPlaying && jumps == jumpsBefore && nextCall < calls.size() && calls[nextCall].at <= time) {
        // Copied and counted before it is made, because the call may empty the list or set
        // nextCall.
        const DataEvent event = calls[nextCall++].event;
        World::Guard(Object(), [&] { event(); });
    }
}

void Timeline::WhenEnabled() {
    if (playsWhenShown || isPlaying) Play();
}

void Timeline::WhenDisabled() {
    StopMoving();
    // While the object itself is active only the movement stops: time and tracks stay, and
    // WhenEnabled goes on from there if it was playing.
    if (Object().IsActive()) return;
    Stop();
    // After Stop, because End still goes through the tracks.
    Unload();
}

}  // namespace Engine

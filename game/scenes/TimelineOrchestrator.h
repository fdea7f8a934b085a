#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/animation/Timeline.h"

namespace Vuderaz::Extensions::Timeline {

// A named condition and its value: how it stands, or how it has to stand.
struct BooleanVar {
    static auto Fields() { return Engine::Members<&BooleanVar::key, &BooleanVar::value>(); }

    std::string key;
    bool value = false;
};

// A way to another node, open while its condition holds.
struct TimelineLink {
    static auto Fields() { return Engine::Members<&TimelineLink::key, &TimelineLink::condition>(); }

    std::string key;
    BooleanVar condition;
};

struct TimelineNode {
    static auto Fields() {
        return Engine::Members<&TimelineNode::key, &TimelineNode::director, &TimelineNode::shouldLoop,
                               &TimelineNode::onFinishLinks, &TimelineNode::audioKey>();
    }

    std::string key;
    Engine::Handle<Engine::Timeline> director;
    // Played again and again until a way is open.
    bool shouldLoop = false;
    // The first open one is taken. A node without any ends the sequence.
    std::vector<TimelineLink> onFinishLinks;
    // The sound that begins with it.
    std::string audioKey;
};

// Plays timelines one after the other. Which one follows depends on conditions that the game sets as things
// happen: a scene has loaded, an attack went well, the player has tapped. Promised to other programs.
class TimelineOrchestrator : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&TimelineOrchestrator::timelineSequence,
                               &TimelineOrchestrator::booleansConditions>();
    }

    // Begins with the first node, all conditions as the template has them. Both callbacks may be missing; the
    // second gets the key of each node that begins.
    void InitializeSequence(std::function<void()> onSequenceFinished = {},
                            std::function<void(const std::string&)> onTimelineStarted = {});
    // Forced, an open way is taken at once instead of when the timeline has ended.
    void SetBooleanCondition(const std::string& key, bool value, bool forceEvaluateConditions);
    // Ends the sequence without a word.
    void ForceStopTimeline();

    const TimelineNode* GetNodeByKey(const std::string& nodeKey) const;

    std::vector<TimelineNode> timelineSequence;
    std::vector<BooleanVar> booleansConditions;

private:
    void PlayTimelineNode(const TimelineNode* node);
    void OnStop();
    void EvaluateConditions();
    bool IsOpen(const TimelineLink& link) const;
    void LeaveNode();
    void Finish();

    std::vector<BooleanVar> conditions;  // as they are now
    const TimelineNode* currentTimelineNode = nullptr;
    Engine::Subscription stopped = 0;
    std::function<void()> onSequenceFinished;
    std::function<void(const std::string&)> onTimelineStarted;
};

}  // namespace Vuderaz::Extensions::Timeline

namespace Game {
using Vuderaz::Extensions::Timeline::TimelineOrchestrator;
}

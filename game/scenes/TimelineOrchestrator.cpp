#include "game/scenes/TimelineOrchestrator.h"

#include <algorithm>

#include "game/sound/Sfx.h"

namespace Vuderaz::Extensions::Timeline {

void TimelineOrchestrator::InitializeSequence(std::function<void()> newOnSequenceFinished,
                                              std::function<void(const std::string&)> newOnTimelineStarted) {
    LeaveNode();
    onSequenceFinished = std::move(newOnSequenceFinished);
    onTimelineStarted = std::move(newOnTimelineStarted);
    conditions = booleansConditions;
    PlayTimelineNode(timelineSequence.empty() ? nullptr : &timelineSequence.front());
}

void TimelineOrchestrator::SetBooleanCondition(const std::string& key, bool value,
                                               bool forceEvaluateConditions) {
    const auto condition = std::ranges::find(conditions, key, &BooleanVar::key);
    if (condition != conditions.end()) condition->value = value;
    if (forceEvaluateConditions && currentTimelineNode) EvaluateConditions();
}

void TimelineOrchestrator::ForceStopTimeline() { LeaveNode(); }

const TimelineNode* TimelineOrchestrator::GetNodeByKey(const std::string& nodeKey) const {
    const auto node = std::ranges::find(timelineSequence, nodeKey, &TimelineNode::key);
    return node == timelineSequence.end() ? nullptr : &*node;
}

void TimelineOrchestrator::PlayTimelineNode(const TimelineNode* node) {
    currentTimelineNode = node;
    if (!node) return Finish();
    if (!node->audioKey.empty()) Game::PlaySFX(node->audioKey);
    stopped = node->director->stopped.AddListener(Engine::Handle(this), [this] { OnStop(); });
    node->director->Play();
    if (onTimelineStarted) onTimelineStarted(node->key);
}

void TimelineOrchestrator::OnStop() {
    // It was hidden together with its timelines.
    if (!IsInPlay()) return;
    if (currentTimelineNode->onFinishLinks.empty()) return Finish();
    EvaluateConditions();
}

void TimelineOrchestrator::EvaluateConditions() {
    const TimelineNode& node = *currentTimelineNode;
    const auto open =
        std::ranges::find_if(node.onFinishLinks, [&](const auto& link) { return IsOpen(link); });
    if (open != node.onFinishLinks.end()) {
        LeaveNode();
        return PlayTimelineNode(GetNodeByKey(open->key));
    }
    if (!node.shouldLoop || node.director->IsPlaying()) return;
    node.director->Play();
    if (!node.audioKey.empty()) Game::PlaySFX(node.audioKey);
}

bool TimelineOrchestrator::IsOpen(const TimelineLink& link) const {
    const auto condition = std::ranges::find(conditions, link.condition.key, &BooleanVar::key);
    return condition != conditions.end() && condition->value == link.condition.value;
}

void TimelineOrchestrator::LeaveNode() {
    const TimelineNode* const node = std::exchange(currentTimelineNode, nullptr);
    if (!node || !node->director) return;
    node->director->stopped.RemoveListener(stopped);
    node->director->Stop();
}

void TimelineOrchestrator::Finish() {
    // The callback may begin the next sequence.
    if (const auto finished = onSequenceFinished) finished();
}

}  // namespace Vuderaz::Extensions::Timeline

#include "engine/async/Waits.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <tuple>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"

namespace Engine {
namespace {

// The earliest lies on top of the heap; of two due together the one that began first.
bool Later(const auto& a, const auto& b) { return std::tie(a.due, a.order) > std::tie(b.due, b.order); }

}  // namespace

Waits::Waits() = default;

Waits::~Waits() { CancelAll(); }

Waits::Ticket Waits::Begin(WaitCondition condition, void* frame, Resume resume) {
    if (closing) throw OperationCancelled();
    if (freePlaces.empty()) {
        freePlaces.push_back(static_cast<std::uint32_t>(places.size()));
        places.emplace_back();
    }
    const std::uint32_t at = freePlaces.back();
    freePlaces.pop_back();
    places[at].frame = frame;
    places[at].resume = resume;
    const Ticket ticket{at, places[at].generation};

    const std::uint64_t order = ++lastOrder;
    const bool isPlainTime = condition.phase == WaitPhase::Routines && condition.frames == 0 &&
                             !condition.isMet && !condition.cancellation.CanBeRequested();
    if (isPlainTime) {
        sleepers.push_back({condition.due, order, ticket});
        std::ranges::push_heap(sleepers, Later<Sleeper, Sleeper>);
    } else {
        auto& list = entries[static_cast<int>(condition.phase)];
        list.push_back({order, Clock::Current().Frame(), ticket, std::move(condition)});
    }
    return ticket;
}

void Waits::Withdraw(Ticket ticket) {
    if (!IsPending(ticket)) return;
    ++places[ticket.place].generation;
    places[ticket.place].resume = nullptr;
    freePlaces.push_back(ticket.place);
}

void Waits::GoOn(Ticket ticket, bool asCancelled) {
    const Place place = places[ticket.place];
    Withdraw(ticket);
    const bool outer = cancelled;
    cancelled = asCancelled;
    place.resume(place.frame);
    cancelled = outer;
}

Waits::Verdict Waits::Look(const Entry& entry) {
    const WaitCondition& condition = entry.condition;
    const Clock& clock = Clock::Current();
    if (condition.cancellation.IsRequested()) return Verdict::Cancelled;
    if (condition.phase != WaitPhase::EndOfFrame &&
        clock.Frame() < entry.begunIn + std::max(condition.frames, 1)) {
        return Verdict::Waiting;
    }
    if (clock.Scaled() < condition.due) return Verdict::Waiting;
    if (!condition.isMet) return Verdict::Met;
    try {
        return condition.isMet() ? Verdict::Met : Verdict::Waiting;
    } catch (const std::exception& error) {
        LogError(std::string("A wait ended because its condition failed: ") + error.what());
        return Verdict::Cancelled;
    }
}

void Waits::WakeSleepers(std::vector<Entry>& woken) {
    const std::chrono::nanoseconds now = Clock::Current().Scaled();
    while (!sleepers.empty() && sleepers.front().due <= now) {
        woken.push_back({sleepers.front().order, -1, sleepers.front().ticket, {}});
        std::ranges::pop_heap(sleepers, Later<Sleeper, Sleeper>);
        sleepers.pop_back();
    }
}

void Waits::Run(WaitPhase phase) {
    std::vector<Entry>& waiting = entries[static_cast<int>(phase)];
    // What begins to wait while this runs goes to the emptied list, and is looked at next time.
    std::vector<Entry> looked = std::move(spare);
    std::swap(looked, waiting);

    if (phase == WaitPhase::Routines) {
        WakeSleepers(looked);
        std::ranges::sort(looked, {}, &Entry::order);
    }

    std::size_t kept = 0;
    for (std::size_t i = 0; i < looked.size(); ++i) {
        const Ticket ticket = looked[i].ticket;
        if (!IsPending(ticket)) continue;
        const Verdict verdict = Look(looked[i]);
        if (verdict == Verdict::Waiting) {
            if (kept != i) looked[kept] = std::move(looked[i]);
            ++kept;
        } else {
            GoOn(ticket, verdict == Verdict::Cancelled);
        }
    }
    looked.erase(looked.begin() + static_cast<std::ptrdiff_t>(kept), looked.end());
    // Those still waiting began before anything that came meanwhile.
    std::ranges::move(waiting, std::back_inserter(looked));
    std::swap(looked, waiting);
    looked.clear();
    spare = std::move(looked);
}

void Waits::CancelAll() {
    closing = true;
    for (std::uint32_t at = 0; at < places.size(); ++at) {
        if (places[at].resume) GoOn({at, places[at].generation}, true);
    }
}

Wait::~Wait() {
    if (begun && Waits::Exists()) Waits::Current().Withdraw(ticket);
}

void Wait::Begin(void* frame, Waits::Resume resume) {
    ticket = Waits::Current().Begin(std::move(condition), frame, resume);
    begun = true;
}

void Wait::await_resume() {
    begun = false;
    if (Waits::Current().EndedByCancellation()) throw OperationCancelled();
}

Wait Seconds(double seconds, Cancellation cancellation) {
    const auto span = std::chrono::microseconds(std::llround(seconds * 1e6));
    if (span.count() <= 0) return NextFrame(std::move(cancellation));
    return Wait({WaitPhase::Routines, Clock::Current().Scaled() + span, 0, {}, std::move(cancellation)});
}

Wait NextFrame(Cancellation cancellation) { return Frames(1, std::move(cancellation)); }

Wait Frames(int count, Cancellation cancellation) {
    return Wait({WaitPhase::Routines, {}, count, {}, std::move(cancellation)});
}

Wait FixedStep(Cancellation cancellation) {
    return Wait({WaitPhase::FixedStep, {}, 1, {}, std::move(cancellation)});
}

Wait EndOfFrame(Cancellation cancellation) {
    return Wait({WaitPhase::EndOfFrame, {}, 1, {}, std::move(cancellation)});
}

Wait Until(std::function<bool()> condition, WaitPhase phase, Cancellation cancellation) {
    return Wait({phase, {}, 1, std::move(condition), std::move(cancellation)});
}

}  // namespace Engine

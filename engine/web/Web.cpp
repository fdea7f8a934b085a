/*
 * Sends requests from one thread and brings their answers back to it. Send hands a shared State to
 * a network thread, which fills in the answer and posts Deliver to the thread that made the first
 * request. Stage, handler and completion have no lock, since only that side touches them; both
 * sides meet in the atomics of NetworkJob. CancelAll joins the network thread before it cancels
 * what is left, so that nobody else writes an answer then.
 */
#include "engine/web/Web.h"

#include <algorithm>
#include <optional>

#include "engine/async/MainThread.h"
#include "engine/storage/PreferenceStore.h"
#include "engine/web/NetworkThread.h"

namespace Engine {

// What the network thread knows of a request, and what only this one does.
struct WebTransfer::State : NetworkJob {
    std::weak_ptr<NetworkThread> network;
    Web::Handler onAnswer;
    std::optional<Completion<WebAnswer>> awaited;
    enum class Stage { UnderWay, Delivered, Cancelled } stage = Stage::UnderWay;

    // The network thread reports before it sets `done`, so this may run first and sets it as well:
    // a handler then already sees IsDone. The stage changes before the handler is called, so that
    // a CancelAll from inside it passes this request by.
    void Deliver() {
        if (stage != Stage::UnderWay) return;
        stage = Stage::Delivered;
        done = true;
        if (awaited) awaited->TrySet(answer);
        if (const Web::Handler tell = std::move(onAnswer)) tell(answer);
    }
    // Once the network thread has let go of it.
    void Cancel() {
        if (stage != Stage::UnderWay) return;
        stage = Stage::Cancelled;
        // An answer that was complete but not yet delivered is kept. Its posted Deliver finds the
        // stage changed and does nothing.
        if (!done) {
            answer.result = WebResult::ConnectionError;
            answer.error = WebAnswer::abortError;
            done = true;
        }
        onAnswer = nullptr;
        if (awaited) awaited->TryCancel();
    }
};

bool WebTransfer::IsDone() const { return state->done; }

std::int64_t WebTransfer::Received() const { return state->received; }

std::optional<std::int64_t> WebTransfer::Expected() const {
    const std::int64_t expected = state->expected;
    return expected < 0 ? std::nullopt : std::optional(expected);
}

float WebTransfer::Progress() const {
    if (IsDone()) return 1;
    const std::int64_t expected = state->expected;
    // 50 of 200 bytes give 0.25; an unknown size (-1) or an empty answer (0) gives 0 until it is
    // done.
    return expected > 0 ? static_cast<float>(state->received) / static_cast<float>(expected) : 0;
}

void WebTransfer::Abort() const {
    state->aborted = true;
    if (const auto network = state->network.lock()) network->Wake();
}

Task<WebAnswer> WebTransfer::Answer() const {
    // Made on first use, so whoever asks after the delivery or the cancelling gets it settled from
    // the stage.
    if (!state->awaited) {
        state->awaited.emplace();
        if (state->stage == State::Stage::Delivered) state->awaited->TrySet(state->answer);
        if (state->stage == State::Stage::Cancelled) state->awaited->TryCancel();
    }
    return state->awaited->Task();
}

const WebAnswer& WebTransfer::Wait() const {
    state->done.wait(false);
    return state->answer;
}

Web::Web() = default;

Web::~Web() { CancelAll(); }

WebTransfer Web::Send(WebRequest request, Handler onAnswer) {
    // A server must never know more of this player than the game itself will after a restart.
    if (PreferenceStore::Exists()) PreferenceStore::Current().Commit();

    const auto state = std::make_shared<WebTransfer::State>();
    state->request = std::move(request);
    state->authority = authority;
    state->routes = routes;
    state->onAnswer = std::move(onAnswer);
    if (closing) {
        state->Cancel();
        return WebTransfer(state);
    }
    if (!network) {
        network = std::make_shared<NetworkThread>([back = ThisThread()](std::shared_ptr<NetworkJob> job) {
            back.Post([job = std::move(job)] { static_cast<WebTransfer::State&>(*job).Deliver(); });
        });
    }
    state->network = network;
    std::erase_if(underWay, [](const auto& transfer) { return transfer.expired(); });
    underWay.push_back(state);
    network->Start(state);
    return WebTransfer(state);
}

void Web::Reroute(std::string_view host, std::string_view address) {
    const std::string from = std::string(host) + "::";
    std::erase_if(routes, [&](const std::string& route) { return route.starts_with(from); });
    routes.push_back(from + std::string(address));
}

void Web::CancelAll() {
    closing = true;
    network.reset();
    for (const auto& transfer : std::exchange(underWay, {})) {
        if (const auto state = transfer.lock()) state->Cancel();
    }
}

}  // namespace Engine

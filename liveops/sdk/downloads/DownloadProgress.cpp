/*
 * Passes the course of one download on to the callbacks of its request: StartListening() starts a
 * routine that reports at intervals, and Finish() stops it and tells the end once.
 */
#include "liveops/sdk/downloads/DownloadProgress.h"

#include <algorithm>

#include "engine/async/Waits.h"

namespace VUV::Liveops::Network {

void DownloadProgress::StartListening(Download download, DownloadRequest newRequest) {
    StopRoutines();
    request = std::move(newRequest);
    // Without OnProgress no routine is needed; Finish() can still tell a failure.
    if (request.OnProgress) Start(Report(std::move(download)));
}

Engine::Routine DownloadProgress::Report(Download download) {
    while (!download.transfer.IsDone()) {
        // Nothing is told until an expected size is there to reckon with.
        if (download.transfer.Expected()) request.OnProgress({false, download.PercentCompleted()});
        co_await Engine::Seconds(std::max(0.0f, request.ProgressCallbackInterval));
    }
}

void DownloadProgress::Finish(const Engine::WebAnswer& answer) {
    StopRoutines();
    // Whoever hears of it may want the next file at once.
    const DownloadRequest done = std::move(request);
    if (answer.IsSuccess()) {
        if (done.OnProgress) done.OnProgress({true, 100});
    } else if (done.OnFailure) {
        // An abort is tested first, so it is told as RequestPaused whatever result came with it.
        const FailureKind kind = answer.IsAborted() ? FailureKind::RequestPaused
                                 : answer.result == Engine::WebResult::ProtocolError ? FailureKind::Http
                                                                                     : FailureKind::Network;
        done.OnFailure({kind, answer.error, answer.status});
    }
}

}  // namespace VUV::Liveops::Network

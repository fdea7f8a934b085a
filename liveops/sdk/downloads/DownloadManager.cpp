/*
 * Works through download requests in order, one at a time. A request stays at the head of the
 * queue while it runs, so a paused one can start again from there. New requests, retries and
 * resuming end in ProcessQueue; it hands the head to DownloadHelper, whose answer comes back to
 * WhenDone. isStopping covers the time between an abort and that answer, and goesOn remembers that
 * somebody asked meanwhile to continue.
 */
#include "liveops/sdk/downloads/DownloadManager.h"

#include <exception>
#include <utility>

#include "engine/core/Journal.h"
#include "engine/scene/World.h"

namespace VUV::Liveops::Network {
namespace {

void LogQueue(const std::string& line) { Engine::Log("[DownloadManager] " + line); }

void Discard(const DownloadRequest& request, FailureKind kind, const std::exception& error) {
    LogQueue(std::string("Discarding request because") +
             (kind == FailureKind::Exception ? " of exception: " : ": ") + error.what());
    // current_exception is null outside a catch block, so Discard must be called from within one.
    if (request.OnFailure) request.OnFailure({kind, error.what(), 0, std::current_exception()});
}

}  // namespace

DownloadManager::DownloadManager() {
    Engine::SceneObject& object = Engine::World::Current().Create("LiveOps SDK DownloadManager");
    object.KeepAcrossScenes();
    progress = object.Add<DownloadProgress>();
}

DownloadManager::~DownloadManager() {
    if (current) current->transfer.Abort();
    if (progress) progress->Object().Destroy();
}

void DownloadManager::DownloadToDisk(DownloadRequest request) {
    queue.push_back(std::move(request));
    ProcessQueue();
}

void DownloadManager::ProcessQueue() {
    if (isStopping) goesOn = true;
    if (!downloadsAllowed || current || queue.empty()) {
        LogQueue("Nothing to do...");
        return;
    }
    LogQueue("Starting new download right away...");
    const DownloadRequest& first = queue.front();
    try {
        // The answer may come when this manager is gone, so the handler holds a Handle and asks it
        // first.
        current = DownloadHelper::DownloadToDisk(
            first.Url, first.Overwrite, [self = Engine::Handle(*this)](const Engine::WebAnswer& answer) {
                if (self) self->WhenDone(answer);
            });
        progress->StartListening(*current, first);
    } catch (const FileAlreadyExistsException& error) {
        Discard(TakeFirst(), FailureKind::FileAlreadyExists, error);
    } catch (const std::exception& error) {
        Discard(TakeFirst(), FailureKind::Exception, error);
    }
}

void DownloadManager::WhenDone(const Engine::WebAnswer& answer) {
    const bool beginsAnew = current->BeginsAnew(answer);
    // Reset before any ProcessQueue, which does nothing while current is set.
    current.reset();
    const bool wasStopped = std::exchange(isStopping, false);
    // The request is still first in line and its file has been removed, so this asks for the
    // whole.
    if (beginsAnew && !wasStopped) return ProcessQueue();
    // A success goes on by itself, a stop only if somebody asked meanwhile; after a failure the
    // queue rests until the next call.
    const bool isNext = std::exchange(goesOn, false) || (answer.IsSuccess() && !wasStopped);
    // StopCurrentDownload has already dealt with the request; taking the first here would lose the
    // next one.
    if (wasStopped) {
        LogQueue("Request aborted");
    } else if (answer.IsSuccess()) {
        LogQueue("Completed operation has succeeded, so trying next in line...");
        TakeFirst();
    } else {
        LogQueue("Moving `" + queue.front().Url + "` to failed requests");
        failed.push_back(TakeFirst());
    }
    // Whoever hears of the end may destroy this manager, so members are touched afterwards only if
    // the handle still holds.
    const Engine::Handle self(*this);
    progress->Finish(answer);
    if (self && isNext) ProcessQueue();
}

DownloadRequest DownloadManager::TakeFirst() {
    DownloadRequest first = std::move(queue.front());
    queue.pop_front();
    return first;
}

void DownloadManager::StopCurrentDownload(StopStrategy strategy) {
    if (current && !isStopping) {
        current->transfer.Abort();
        isStopping = true;
    } else if (queue.empty() && strategy != StopStrategy::Pause) {
        Engine::LogError(strategy == StopStrategy::SetFailed
                             ? "Regular queue is empty, no request to move to failed queue!"
                             : "Queue is empty, no request to discard!");
        return;
    }
    // A stop outweighs an earlier wish to go on; a ProcessQueue that follows while the abort is
    // pending sets it again.
    goesOn = false;
    if (strategy == StopStrategy::Pause) return;
    DownloadRequest stopped = TakeFirst();
    if (strategy == StopStrategy::SetFailed) {
        failed.push_back(std::move(stopped));
    } else {
        LogQueue("Discarded request `" + stopped.Url + "`");
    }
}

void DownloadManager::RetryFailed() {
    for (DownloadRequest& request : std::exchange(failed, {})) queue.push_back(std::move(request));
    ProcessQueue();
}

void DownloadManager::ToggleDownloadsAllowed(std::optional<bool> allowed, bool resumePaused) {
    downloadsAllowed = allowed.value_or(!downloadsAllowed);
    if (!downloadsAllowed) {
        StopCurrentDownload();
    } else if (resumePaused) {
        ProcessQueue();
    }
}

}  // namespace VUV::Liveops::Network

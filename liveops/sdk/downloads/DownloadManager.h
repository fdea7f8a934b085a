#pragma once

#include <deque>
#include <optional>

#include "engine/core/Handle.h"
#include "liveops/sdk/downloads/DownloadProgress.h"

namespace VUV::Liveops::Network {

// What becomes of the file that is under way.
enum class StopStrategy { Pause, SetFailed, Discard };

// Brings files, one after another. What failed waits until somebody wants it tried again; nothing is tried
// again of its own accord.
class DownloadManager : public Engine::Handled {
public:
    DownloadManager();
    ~DownloadManager();

    void DownloadToDisk(DownloadRequest request);
    void StopCurrentDownload(StopStrategy strategy = StopStrategy::Pause);
    void ResumeCurrentDownload() { ProcessQueue(); }
    void RetryFailed();
    void ClearFailedQueue() { failed.clear(); }
    // The opposite of what holds, unless told.
    void ToggleDownloadsAllowed(std::optional<bool> allowed = {}, bool resumePaused = false);

    const std::deque<DownloadRequest>& Waiting() const { return queue; }
    const std::deque<DownloadRequest>& Failed() const { return failed; }

private:
    void ProcessQueue();
    void WhenDone(const Engine::WebAnswer& answer);
    DownloadRequest TakeFirst();

    // The file that is under way stands at the head until it ends.
    std::deque<DownloadRequest> queue, failed;
    std::optional<Download> current;
    Engine::Handle<DownloadProgress> progress;
    bool downloadsAllowed = true;
    // Somebody wanted the queue to go on while a stopped file still was on its way out.
    bool isStopping = false, goesOn = false;
};

}  // namespace VUV::Liveops::Network

/*
 * Puts the download manager's queues behind service commands. `get` starts a file and answers once
 * it is done or has failed, while the other commands act on the waiting or the failed files and
 * answer whether there were any. They share one manager, which is made by the first command that
 * needs it.
 */
#include <nlohmann/json.hpp>

#include "game/offers/LiveCommands.h"
#include "game/offers/LiveWorkshop.h"
#include "liveops/sdk/downloads/DownloadManager.h"
#include "platform/core/VuderazPlatform.h"

namespace Game {
namespace {

using namespace LiveWords;

Outcome Fetch(Network::DownloadManager& files, std::string url) {
    // Both callbacks hold copies, since they run after this function has returned.
    const Engine::Completion<Result<Json>> done;
    files.DownloadToDisk(
        {.Url = url,
         .OnProgress =
             [done, url](const Network::ProgressInfo& info) {
                 // Earlier progress leaves the caller waiting; only the finished file yields its
                 // path.
                 if (info.IsDone) done.TrySet(Json{{"file", Network::DownloadHelper::GetPathForUrl(url)}});
             },
         .OnFailure =
             [done](const Network::FailureInfo& info) { done.TrySet(Engine::MakeError(info.Message)); }});
    return done.Task();
}

}  // namespace

void AddDownloadCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    // Holds the platform by reference, and the commands keep copies of this, so the platform must
    // outlive them.
    const auto manager = [&platform]() -> Network::DownloadManager& {
        auto* const known = platform.Find<Network::DownloadManager>();
        return known != nullptr ? *known : platform.Add<Network::DownloadManager>();
    };
    using Manager = Network::DownloadManager;
    using Files = const std::deque<Network::DownloadRequest>& (Manager::*)() const;
    // To files that there must be.
    const auto does = [manager](const char* usage, Files files, const char* whyNot, auto run) {
        // The queue is looked at before `run`, which may empty it: with a single waiting file,
        // `discard` could leave none, and a later look would report failure. With an empty queue
        // `run` is still called, but the answer is `whyNot`.
        return ServiceCommands::Operation{usage, [=](const Words&) {
                                              const bool areThere = !(manager().*files)().empty();
                                              run(manager());
                                              return DoneIf(areThere, whyNot);
                                          }};
    };
    // `resume` goes by this queue too, so a paused file counts only while it is still among the
    // waiting.
    const auto toWaiting = [does](const char* usage, auto run) {
        return does(usage, &Manager::Waiting, "No file is under way", run);
    };
    const auto toFailed = [does](const char* usage, auto run) {
        return does(usage, &Manager::Failed, "No file has failed", run);
    };
    using Network::StopStrategy;
    commands.Add(
        "downloads",
        {{"get ADDRESS", [manager](const Words& words) { return Fetch(manager(), words.Text(0)); }},
         toWaiting("pause", [](Manager& files) { files.StopCurrentDownload(); }),
         toWaiting("fail", [](Manager& files) { files.StopCurrentDownload(StopStrategy::SetFailed); }),
         toWaiting("discard", [](Manager& files) { files.StopCurrentDownload(StopStrategy::Discard); }),
         toWaiting("resume", [](Manager& files) { files.ResumeCurrentDownload(); }),
         toFailed("retry", [](Manager& files) { files.RetryFailed(); }),
         toFailed("clear", [](Manager& files) { files.ClearFailedQueue(); })});
}

}  // namespace Game

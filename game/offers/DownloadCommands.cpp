#include <nlohmann/json.hpp>

#include "game/offers/LiveCommands.h"
#include "game/offers/LiveWorkshop.h"
#include "liveops/sdk/downloads/DownloadManager.h"
#include "platform/core/VuderazPlatform.h"

namespace Game {
namespace {

using namespace LiveWords;

Outcome Fetch(Network::DownloadManager& files, std::string url) {
    const Engine::Completion<Result<Json>> done;
    files.DownloadToDisk(
        {.Url = url,
         .OnProgress =
             [done, url](const Network::ProgressInfo& info) {
                 if (info.IsDone) done.TrySet(Json{{"file", Network::DownloadHelper::GetPathForUrl(url)}});
             },
         .OnFailure =
             [done](const Network::FailureInfo& info) { done.TrySet(Engine::MakeError(info.Message)); }});
    return done.Task();
}

}  // namespace

void AddDownloadCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    const auto manager = [&platform]() -> Network::DownloadManager& {
        auto* const known = platform.Find<Network::DownloadManager>();
        return known != nullptr ? *known : platform.Add<Network::DownloadManager>();
    };
    const auto does = [manager](const std::string& usage, auto run) {
        return ServiceCommands::Operation{usage, [manager, run](const Words& words) {
                                              run(manager(), words);
                                              return Done();
                                          }};
    };
    using Manager = Network::DownloadManager;
    commands.Add(
        "downloads",
        {{"get ADDRESS", [manager](const Words& words) { return Fetch(manager(), words.Text(0)); }},
         does("pause", [](Manager& files, const Words&) { files.StopCurrentDownload(); }),
         does("fail", [](Manager& files,
                         const Words&) { files.StopCurrentDownload(Network::StopStrategy::SetFailed); }),
         does("discard", [](Manager& files,
                            const Words&) { files.StopCurrentDownload(Network::StopStrategy::Discard); }),
         does("resume", [](Manager& files, const Words&) { files.ResumeCurrentDownload(); }),
         does("retry", [](Manager& files, const Words&) { files.RetryFailed(); }),
         does("clear", [](Manager& files, const Words&) { files.ClearFailedQueue(); })});
}

}  // namespace Game

#include "game/park/section/SectionDownload.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/storage/AssetCatalog.h"
#include "engine/storage/FileUtils.h"

namespace Game {

namespace {

// The parks' files, in the order in which they are built.
struct ParkFiles {
    static auto Fields() { return Engine::Members<&ParkFiles::parks, &ParkFiles::endOfContent>(); }
    std::vector<std::string> parks;
    std::string endOfContent;
};

}  // namespace

std::string SectionDownload::KeyOf(const Rules::ParkPlace& place) {
    const ParkFiles files =
        Engine::FileUtils::LoadJsonFile<ParkFiles>("tables/ParkInfo").value_or(ParkFiles());
    const bool isPark = place.park >= 0 && place.park < static_cast<int>(files.parks.size());
    return Engine::Format("{0}/Section{1}",
                          isPark ? files.parks[static_cast<std::size_t>(place.park)] : files.endOfContent,
                          place.section + 1);
}

Engine::Task<> SectionDownload::Preload(Rules::ParkPlace place) {
    const std::string key = KeyOf(place);
    Engine::AssetCatalog& catalog = Engine::AssetCatalog::Current();
    const std::int64_t bytes = co_await catalog.DownloadSize({key});
    constexpr double megabyte = 1048576;
    Engine::Breadcrumb(
        Engine::Format("Download size in MB: {0} Bundle : {1}", static_cast<double>(bytes) / megabyte, key));
    if (bytes == 0) co_return;
    Engine::Breadcrumb("Downloading... " + key);
    co_await catalog.DownloadDependencies({key});
}

Engine::Task<bool> SectionDownload::Await(Rules::ParkPlace place, float seconds) {
    const Engine::Task<> fetching = Engine::AssetCatalog::Current().DownloadDependencies({KeyOf(place)});
    const double latest = Engine::Clock::Current().ScaledSeconds() + seconds;
    while (!fetching.IsDone() && Engine::Clock::Current().ScaledSeconds() < latest)
        co_await Engine::NextFrame();
    co_return fetching.IsDone();
}

}  // namespace Game

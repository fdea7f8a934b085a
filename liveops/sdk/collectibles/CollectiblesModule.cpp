#include "liveops/sdk/collectibles/CollectiblesModule.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace VUV::Liveops::Collectibles {
namespace {

struct AlbumsAnswer {
    std::vector<Album> albums;
    static auto Fields() { return Engine::Members<&AlbumsAnswer::albums>(); }
};

struct AlbumAnswer {
    Album album;
    static auto Fields() { return Engine::Members<&AlbumAnswer::album>(); }
};

std::string IdsOf(const std::vector<Album>& albums) {
    Engine::Json ids = Engine::Json::array();
    for (const Album& album : albums) ids.push_back(album.id);
    return ids.dump();
}

}  // namespace

CollectiblesModule::CollectiblesModule(LiveopsContextPtr shared, const CollectiblesOptions& options)
    : context(std::move(shared)),
      logger(context->Logger(ModuleName())),
      service(context->At(options.apiUrl)) {}

template <class Read, class Take>
auto CollectiblesModule::Ask(Engine::Handle<CollectiblesModule> self, std::string what,
                             Vuderaz::Platform::ServiceRequest request, TextMap about, Take take)
    -> Answer<std::invoke_result_t<Take, CollectiblesModule&, Read&>> {
    const std::string traceId = NewTraceId();
    about.Set("liveops_trace_id", traceId);
    const AnalyticsWrapper analytics = self->context->analytics;
    analytics.SendEvent("collectibles:" + what + "_requested", about);
    request.query = {{"platform", "PLATFORM_ANDROID"}};
    const auto asking = self->service.template Ask<Read>(std::move(request), traceId);
    Engine::Result<Read> answer = co_await asking;
    if (!answer) {
        about.Set("error_message", Engine::Describe(answer.error()));
        about.Set("status_code", std::to_string(StatusOf(answer.error())));
        analytics.SendEvent("collectibles:" + what + "_failure", about);
        co_return answer.error();
    }
    if (!self) co_return Engine::MakeError("The albums were given up");
    analytics.SendEvent("collectibles:" + what + "_success", about);
    co_return take(*self, *answer);
}

CollectiblesModule::Answer<CollectiblesModule::Albums> CollectiblesModule::GetPlayerAlbums() {
    return Ask<AlbumsAnswer>(
        this, "get_player_albums", {"GET /api/v1/games/*/players/*/albums", Ids()}, {},
        [](CollectiblesModule& self, AlbumsAnswer& answer) {
            self.albums.clear();
            self.warmUpAlbums.clear();
            for (Album& album : answer.albums) {
                Albums& kept = album.warmUp ? self.warmUpAlbums : self.albums;
                kept.push_back(std::move(album));
            }
            self.context->analytics.SendEvent(
                "collectibles:set_player_albums_success",
                {{"current_ids", IdsOf(self.albums)}, {"warm_up_ids", IdsOf(self.warmUpAlbums)}});
            return self.albums;
        });
}

CollectiblesModule::Answer<CollectiblesModule::Albums> CollectiblesModule::GetPlayerFinishedAlbums() {
    return Ask<AlbumsAnswer>(
        this, "get_player_finished_albums", {"GET /api/v1/games/*/players/*/albums/finished", Ids()}, {},
        [](CollectiblesModule& self, AlbumsAnswer& answer) {
            self.finishedAlbums = std::move(answer.albums);
            self.details.clear();
            self.context->analytics.SendEvent("collectibles:set_player_finished_albums_success",
                                              {{"finished_ids", IdsOf(*self.finishedAlbums)}});
            return *self.finishedAlbums;
        });
}

CollectiblesModule::Answer<Album> CollectiblesModule::GetAlbumDetails(std::int64_t albumId) {
    if (!finishedAlbums) {
        return [](Engine::Exception error) -> Answer<Album> {
            co_return error;
        }(Engine::MakeError("The finished albums have to be known first"));
    }
    const std::string id = std::to_string(albumId);
    std::vector<std::string> ids = Ids();
    ids.push_back(id);
    return Ask<AlbumAnswer>(
        this, "get_album_details", {"GET /api/v1/games/*/players/*/albums/*/details", std::move(ids)},
        {{"album_id", id}}, [](CollectiblesModule& self, AlbumAnswer& answer) {
            self.details[answer.album.id] = answer.album;
            self.context->analytics.SendEvent("collectibles:set_album_details_success",
                                              {{"album_id", std::to_string(answer.album.id)}});
            return answer.album;
        });
}

CollectiblesModule::Answer<PackDetails> CollectiblesModule::GetPackDetails(std::int64_t packId) {
    const std::string id = std::to_string(packId);
    // Packs are told under this name, too.
    return Ask<PackDetails>(this, "get_pack_details",
                            {"GET /api/v1/games/*/packs/*", {context->GameId(), id}}, {{"album_id", id}},
                            [](CollectiblesModule&, PackDetails& answer) { return answer; });
}

}  // namespace VUV::Liveops::Collectibles

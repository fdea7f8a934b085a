/*
 * Fetches albums and packs for the player and keeps the albums for later calls. The Get methods
 * build a request and hand it to Ask together with a small function, which stores the answer
 * through the matching Set method and picks what the caller gets. As the Set methods can be called
 * directly too, both ways store and report alike. The finished albums have to come first: before
 * that, details of an album can be neither asked for nor stored, and a new history empties them.
 * Pack details are passed on without being kept.
 */
#include "liveops/sdk/collectibles/CollectiblesModule.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/data/TolerantList.h"

namespace VUV::Liveops::Collectibles {
namespace {

struct AlbumsAnswer {
    Engine::TolerantList<Album> albums;
    static auto Fields() { return Engine::Members<&AlbumsAnswer::albums>(); }
};

struct AlbumAnswer {
    Album album;
    static auto Fields() { return Engine::Members<&AlbumAnswer::album>(); }
};

// Shared by GetAlbumDetails, which returns it as an error, and SetAlbumDetails, which throws it.
constexpr const char* withoutHistory = "The finished albums have to be known first";

// Gives a JSON array as text, so albums 7 and 12 become "[7,12]". Starting from Json::array()
// makes an empty list "[]"; a default Json would give "null".
std::string IdsOf(const std::vector<Album>& albums) {
    Engine::Json ids = Engine::Json::array();
    for (const Album& album : albums) ids.push_back(album.id);
    return ids.dump();
}

}  // namespace

// The parameter is empty once it has been moved, so the service has to be made from the member
// `context`. That works because `context` is declared before `service`.
CollectiblesModule::CollectiblesModule(LiveopsContextPtr shared, const CollectiblesOptions& options)
    : context(std::move(shared)),
      service(context->At(options.apiUrl)) {}

// `Read` is what the answer is parsed into, and what `take` returns decides the type that callers
// wait for. Being a template defined here, it can only be used by code in this file.
template <class Read, class Take>
auto CollectiblesModule::Ask(const std::string& what, Vuderaz::Platform::ServiceRequest request,
                             const TextMap& about, Take take)
    -> Answer<std::invoke_result_t<Take, CollectiblesModule&, Read&, const std::string&>> {
    using Taken = std::invoke_result_t<Take, CollectiblesModule&, Read&, const std::string&>;
    // The handle, and not a bare `this`, lets the answer arrive after the module is gone.
    return AskAndTell<Read>(context, service, "collectibles:" + what, std::move(request), about,
                            [self = Engine::Handle<CollectiblesModule>(this), take](
                                Read& answer, const std::string& traceId) -> Engine::Result<Taken> {
                                // Has to come before `take`, which works on the members of the
                                // module.
                                if (!self) return Engine::MakeError("The albums were given up");
                                return take(*self, answer, traceId);
                            });
}

// --- What the service says

CollectiblesModule::Answer<CollectiblesModule::Albums> CollectiblesModule::GetPlayerAlbums() {
    return Ask<AlbumsAnswer>("get_player_albums", {"GET /api/v1/games/*/players/*/albums", Ids()}, {},
                             [](CollectiblesModule& self, AlbumsAnswer& answer, const std::string& traceId) {
                                 self.SetPlayerAlbums(traceId, std::move(answer.albums));
                                 // A copy of the albums without the warm-up ones. If 1 and 2
                                 // arrive and 2 is for warming up, the caller gets 1, and 2 is
                                 // found through WarmUpAlbums().
                                 return self.albums;
                             });
}

CollectiblesModule::Answer<CollectiblesModule::Albums> CollectiblesModule::GetPlayerFinishedAlbums() {
    return Ask<AlbumsAnswer>("get_player_finished_albums",
                             {"GET /api/v1/games/*/players/*/albums/finished", Ids()}, {},
                             [](CollectiblesModule& self, AlbumsAnswer& answer, const std::string& traceId) {
                                 self.SetPlayerFinishedAlbums(traceId, std::move(answer.albums));
                                 return *self.finishedAlbums;
                             });
}

CollectiblesModule::Answer<Album> CollectiblesModule::GetAlbumDetails(std::int64_t albumId) {
    // Checked before anything is sent. No code here empties finishedAlbums again once it is set,
    // so SetAlbumDetails won't throw when the answer comes.
    if (!finishedAlbums) return Failed<Album>(Engine::MakeError(withoutHistory));
    const std::string id = std::to_string(albumId);
    std::vector<std::string> ids = Ids();
    // The ids stand in the order of the stars in the path: game, player, album.
    ids.push_back(id);
    return Ask<AlbumAnswer>(
        "get_album_details", {"GET /api/v1/games/*/players/*/albums/*/details", std::move(ids)},
        {{"album_id", id}}, [](CollectiblesModule& self, AlbumAnswer& answer, const std::string& traceId) {
            // Hands over a copy, so that answer.album is still whole for the return below.
            self.SetAlbumDetails(traceId, answer.album);
            return answer.album;
        });
}

CollectiblesModule::Answer<PackDetails> CollectiblesModule::GetPackDetails(std::int64_t packId) {
    const std::string id = std::to_string(packId);
    // Packs are told under this name, too.
    return Ask<PackDetails>(
        "get_pack_details", {"GET /api/v1/games/*/packs/*", {context->GameId(), id}}, {{"album_id", id}},
        [](CollectiblesModule&, PackDetails& answer, const std::string&) { return answer; });
}

// --- What is kept of it

void CollectiblesModule::SetPlayerAlbums(const std::string& traceId, Albums answer) {
    // Both lists are replaced, even by an empty answer. `answer` is a copy of its own, so a caller
    // may pass PlayerAlbums() itself.
    albums.clear();
    warmUpAlbums.clear();
    for (Album& album : answer) (album.warmUp ? warmUpAlbums : albums).push_back(std::move(album));
    context->analytics.SendEvent("collectibles:set_player_albums_success",
                                 {{"liveops_trace_id", traceId},
                                  {"current_ids", IdsOf(albums)},
                                  {"warm_up_ids", IdsOf(warmUpAlbums)}});
}

void CollectiblesModule::SetPlayerFinishedAlbums(const std::string& traceId, Albums history) {
    // An empty history counts as known as well, since the optional then holds an empty list.
    finishedAlbums = std::move(history);
    details.clear();
    context->analytics.SendEvent("collectibles:set_player_finished_albums_success",
                                 {{"liveops_trace_id", traceId}, {"finished_ids", IdsOf(*finishedAlbums)}});
}

void CollectiblesModule::SetAlbumDetails(const std::string& traceId, Album album) {
    if (!finishedAlbums) throw std::logic_error(withoutHistory);
    const std::int64_t id = album.id;
    // Filed under the id that the album itself bears, in place of earlier details with that id.
    details[id] = std::move(album);
    context->analytics.SendEvent("collectibles:set_album_details_success",
                                 {{"liveops_trace_id", traceId}, {"album_id", std::to_string(id)}});
}

}  // namespace VUV::Liveops::Collectibles

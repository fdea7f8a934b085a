#pragma once

#include <map>

#include "liveops/sdk/collectibles/Albums.h"
#include "liveops/sdk/core/ILiveopsModule.h"
#include "liveops/sdk/core/LiveopsContext.h"

namespace VUV::Liveops::Collectibles {

struct CollectiblesOptions {
    std::string apiUrl;
};

// Fetches the player's albums, and keeps the last answers.
class CollectiblesModule final : public ILiveopsModule {
public:
    template <class T>
    using Answer = Engine::Task<Engine::Result<T>>;
    using Albums = std::vector<Album>;

    CollectiblesModule(LiveopsContextPtr context, const CollectiblesOptions& options);

    std::string_view ModuleName() const override { return "Collectibles"; }

    // Those that run, without the ones for beginners.
    Answer<Albums> GetPlayerAlbums();
    Answer<Albums> GetPlayerFinishedAlbums();
    // Only once the finished albums are known.
    Answer<Album> GetAlbumDetails(std::int64_t albumId);
    Answer<PackDetails> GetPackDetails(std::int64_t packId);

    // Keep what came another way, as the game's own server may bring it, just as if it had been fetched here.
    void SetPlayerAlbums(const std::string& traceId, Albums albums);
    // Forgets the details of earlier ones.
    void SetPlayerFinishedAlbums(const std::string& traceId, Albums history);
    // Throws std::logic_error before the finished albums are known.
    void SetAlbumDetails(const std::string& traceId, Album album);

    const Albums& PlayerAlbums() const { return albums; }
    const Albums& WarmUpAlbums() const { return warmUpAlbums; }
    const std::optional<Albums>& FinishedAlbums() const { return finishedAlbums; }
    const std::map<std::int64_t, Album>& AlbumDetails() const { return details; }

private:
    // `take` keeps the answer, and says what callers get of it.
    template <class Read, class Take>
    auto Ask(const std::string& what, Vuderaz::Platform::ServiceRequest request, const TextMap& about,
             Take take) -> Answer<std::invoke_result_t<Take, CollectiblesModule&, Read&, const std::string&>>;
    std::vector<std::string> Ids() const { return {context->GameId(), context->PlayerId()}; }

    const LiveopsContextPtr context;
    const LiveopsService service;
    Albums albums, warmUpAlbums;
    std::optional<Albums> finishedAlbums;
    std::map<std::int64_t, Album> details;
};

}  // namespace VUV::Liveops::Collectibles

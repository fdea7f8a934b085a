#include <benchmark/benchmark.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/storage/Files.h"
#include "liveops/view/DynamicViewController.h"

namespace VUV::Liveops::DynamicRenderer {
namespace {

// Has everything already.
class ReadyAssets final : public Core::AssetLoader::IAssetLoader {
public:
    bool IsReady() const override { return true; }
    Engine::Task<Engine::Result<>> PrepareAssets() override { co_return Engine::Result<>(); }
    Engine::Task<Engine::Result<>> LoadAssets(std::vector<Core::AssetLoader::AssetKeyType> assets) override {
        for (const auto& asset : assets) {
            // Whatever is not a font becomes the one sprite name that the benchmark has put into
            // the runtime's sprites.
            const bool isFont = asset.type == Core::AssetLoader::AssetType::Font;
            cache[asset.key] = isFont ? Asset(Engine::TextStyle()) : Asset(Engine::Name("picture"));
        }
        co_return Engine::Result<>();
    }
    void UnloadAssets() override { cache.clear(); }

protected:
    // The pointer leads into the cache, so it holds until UnloadAssets clears that.
    const Asset* Loaded(std::string_view key) const override {
        const auto asset = cache.find(key);
        return asset == cache.end() ? nullptr : &asset->second;
    }

private:
    // The transparent std::less<> lets Loaded search with a string_view without building a string
    // first.
    std::map<std::string, Asset, std::less<>> cache;
};

// Goal: once its pictures are there, an offer stands on the screen and is drawn in under 5 ms.
void OfferOnScreen(benchmark::State& state) {
    Engine::Runtime runtime(
        {Engine::Clock::Source::Hand, {LOOPRIDE_BUILT_CONTENT, LOOPRIDE_SOURCE "/content"}, {}});
    Engine::Journal::Instance().SetEcho(false);
    Engine::Sprite picture;
    picture.size = {80, 60};
    picture.trimmed = {0, 0, 80, 60};
    runtime.sprites.Put("picture", picture);
    // Read once before the loop, so the disk has no part in the time; the parsing of the text has.
    const std::string page =
        Engine::ReadWholeFile(LOOPRIDE_BUILT_CONTENT "/offers/weekend-bundle/template.html").value();
    ReadyAssets assets;
    Engine::DrawList list;
    std::size_t drawn = 0;
    for (auto _ : state) {
        DynamicView::Options options;
        options.assetLoader = assets;
        DynamicViewController offer(std::move(options),
                                    std::make_unique<DynamicViewHTMLParser>(page, Viewport{1080, 1920}));
        offer.Load();
        offer.Show();
        list.Begin({1080, 1920});
        runtime.stage.Draw(list);
        drawn = list.Vertices().size();
        state.PauseTiming();
        // The old offer goes and a frame runs while the clock stands, so that its removal isn't
        // charged to the next pass.
        offer.Destroy();
        runtime.RunFrame();
        state.ResumeTiming();
    }
    // An offer that failed to appear would look wonderfully fast. This looks at the vertices of
    // the last pass.
    if (drawn < 100) state.SkipWithError("Hardly anything was drawn");
}
BENCHMARK(OfferOnScreen)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace VUV::Liveops::DynamicRenderer

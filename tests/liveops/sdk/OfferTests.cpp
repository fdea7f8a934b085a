/*
 * Takes offers from the service's answer to a page on the screen, with made-up services, analytics
 * and a shop. Fetch puts JSON into services.body, and from then on the fixture writes analytics
 * steps, ready and gone into one string, in the order in which they come. Told hands that string
 * over and empties it, so a test compares what happened since it last asked. Pages are written
 * beforehand into the folder that belongs to their address.
 */
#include <utility>

#include "engine/core/Crypto.h"
#include "engine/draw/Picture.h"
#include "tests/engine/UiTest.h"
#include "tests/liveops/sdk/MadeUpServices.h"

namespace VUV::Liveops::Offers {
namespace {

using Engine::Result;
using Engine::Task;
using std::string;

// Has a price for whatever costs one, and notes what is bought.
struct Shop final : IOffersGameExecutor {
    ValidateOfferResponse ValidateOffer(const Offer& offer) override { return {!over.contains(offer.id)}; }
    string GetPriceFromSKU(const string& sku) override { return sku == "unknown" ? "" : "$" + sku; }
    Task<StartPurchaseResponse> StartPurchase(StartPurchaseRequest request) override {
        // Ids are joined without a gap, so a comparison with "two" also shows that there was one
        // purchase and no more.
        bought += request.product.id;
        co_return StartPurchaseResponse{true};
    }
    string bought;
    std::set<string> over;
};

class OfferTest : public Engine::UiTest {
protected:
    OfferTest() {
        sdk->Initialize();
        analytics.events.Subscribe([this](const string& id, const TextMap& about) {
            // Without a colon rfind gives npos, and npos + 1 is 0, so the whole id stays.
            // "offers:on_get_offers_failed" becomes "on_get_offers_failed".
            const string step = id.substr(id.rfind(':') + 1);
            const string* const valid = about.Find("is_valid");
            const string* const fault = about.Find(valid != nullptr ? "message" : "error_message");
            told += step + (fault != nullptr && !fault->empty() ? " (" + *fault + ")" : "") + "\n";
        });
        OffersEvents::OnOffersReadyToRender.Subscribe([this] { told += "ready\n"; });
        OffersEvents::OnOfferDestroyed.Subscribe([this](const OfferRenderArg&) { told += "gone\n"; });
    }
    ~OfferTest() override {
        // The events outlive the fixture, while their listeners hold this or a test's locals. They
        // have to be emptied here, or a later test would call into what is gone.
        sdk.reset();
        OffersEvents::Reset();
        DynamicRenderer::DynamicRendererEvents::Reset();
    }

    Result<> Fetch(const string& offers) {
        services.body = offers;
        told.clear();
        return sdk->Offers()->GetOffers().Get();
    }
    // As if it had been fetched already.
    void WritePage(const string& address, const char* name, const char* text) {
        ASSERT_TRUE(runtime.files.Write(FolderOf(address) + name, text));
    }
    // Has to give the folder in which the SDK itself looks for a page: the SHA-256 of its address
    // in hex digits, so slashes in the address make no folders.
    static string FolderOf(const string& address) {
        return "pages/" + Engine::ToHex(Engine::Sha256(address)) + "/";
    }
    string Told() { return std::exchange(told, {}); }
    template <class T>
    T Wait(const Task<T>& task) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
        while (!task.IsDone() && std::chrono::steady_clock::now() < end) runtime.RunFrame();
        return task.Get();
    }

    Services services;
    Analytics analytics;
    std::shared_ptr<Shop> shop = std::make_shared<Shop>();
    string language = "en", told;
    // Declared last and so destroyed first, since it is built on the members above and its lambda
    // holds this.
    std::unique_ptr<LiveOpsSDK> sdk =
        LiveopsSDKBuilder({services, analytics, {}, "me"})
            .WithOffers({shop, "https://live.example", [this] { return language; }})
            .Build();
};

// Six entries leave two offers. The null one, b with its null product and c without a price fall
// out, and the second a adds no entry. The null delivery doesn't cost d its place, though it is
// told twice: d alone lists deliveries, so both lines are its own.
TEST_F(OfferTest, OneBadOfferCostsNoOther) {
    ASSERT_TRUE(Fetch(R"({"offers": [
        null,
        {"id": "a", "products": [{"id": "1", "price": {"sku": "1"}}]},
        {"id": "b", "products": [{"id": "2", "price": {"sku": "1"}}, null]},
        {"id": "c", "products": [{"id": "3", "price": {"sku": "unknown"}}]},
        {"id": "d", "products": [{"id": "4", "price": {"sku": "1"}}], "deliveries": [null]},
        {"id": "a", "products": [{"id": "5", "price": {"sku": "1"}}]} ]})"));
    string ids;
    for (const auto& offer : sdk->Offers()->Offers()) ids += offer->id;
    EXPECT_EQ(ids, "ad");
    const string told = Told();
    EXPECT_EQ(told.substr(told.find("offer_valid")),
              "offer_valid (Offer is null)\n"
              "offer_valid\n"
              "offer_valid (Product is null)\n"
              "offer_valid (Game didn't respond with price for SKU unknown)\n"
              "offer_valid (Delivery is null)\n"
              "offer_valid (Delivery is null)\n"
              "offer_valid\n"
              "ready\n")
        << "there are no pages to wait for";
}

TEST_F(OfferTest, WhatIsSoldOutStaysSoWhateverTheServiceSays) {
    // Being sold out counts from the next fetch on. The answer with supply 0 still lists the
    // offer, but it is remembered, so the later answers with supply 2 list none.
    for (const auto& [left, offers] : {std::pair("1", 1u), {"0", 1u}, {"2", 0u}, {"2", 0u}}) {
        ASSERT_TRUE(Fetch(R"({"offers": [{"id": "a", "products": [{"id": "1", "price": {"sku": "1"},
            "initialSupply": 2, "supply": )" +
                          string(left) + "}]}]}"));
        EXPECT_EQ(sdk->Offers()->Offers().size(), offers) << left;
    }
}

TEST_F(OfferTest, WhatDoesntReadIsTold) {
    language = "";
    const Result<> fetched = Fetch("no JSON");
    ASSERT_FALSE(fetched);
    EXPECT_TRUE(Engine::Describe(fetched.error()).ends_with(" => response text data: no JSON"));
    EXPECT_EQ(analytics.Told("offers:on_get_offers_failed", "error_message"),
              Engine::Describe(fetched.error()));
    EXPECT_FALSE(services.query.Contains("language"));
    EXPECT_TRUE(services.query.Contains("player_id"));
}

TEST_F(OfferTest, APageIsFollowedFromItsLoadingToItsEnd) {
    const string address = "https://live.example/pages/fair/catalog.json";
    const string page = FolderOf(address);
    const auto write = [&](const char* name, const char* text) { WritePage(address, name, text); };
    write("catalog.json", "{}");
    write("assetMapping.json", R"({"template": "template.html", "hero": "hero.png"})");
    write("template.html",
          "<body><div style='background-image:url({hero})'>"
          "<a data-cta='offer://purchase?product=2&from=page'></a></div>");
    ASSERT_TRUE(Engine::Picture(8, 8).WritePng(runtime.files.PathOf(page + "hero.png")));
    ASSERT_TRUE(Fetch(R"({"offers": [{"id": "fair", "enabled": true,
        "products": [{"id": "one", "price": {"sku": "1"}}, {"id": "two", "price": {"sku": "2"}}],
        "deliveries": [{"sections": ["home"], "productIds": ["one"], "assetBundle": {"address": ")" +
                      address + R"("}}]}]})"));
    OfferScreens& screens = sdk->Offers()->Screens();
    Wait(screens.Prepare());
    // Fetching had begun the same, and tells of it by itself.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    // find and rfind agree while "ready" was told once or not at all, so this runs until it was
    // told twice. Otherwise the later one could fall among the steps compared below.
    while (told.find("ready\n") == told.rfind("ready\n") && std::chrono::steady_clock::now() < end)
        runtime.RunFrame();

    Engine::SceneObject& screen = Make(R"({ "Canvas": {} })");
    const Engine::Handle<Engine::Canvas> canvas = screen.Get<Engine::Canvas>();
    const auto pages = [&] {
        runtime.RunFrame();
        return screen.Children().size();
    };
    Told();
    // Both wishes mean the same section, as Show doesn't mind the case of letters. The later
    // replaces the earlier, so there are two requests but one success and one display.
    const Task<Result<>> first = screens.Show("home", {canvas}), second = screens.Show("HOME", {canvas});
    EXPECT_TRUE(Wait(second));
    EXPECT_FALSE(Wait(first)) << "the later wish counts";
    EXPECT_EQ(Told(), "render_requested\nrender_requested\nrender_success\ndisplay_offer\n");
    EXPECT_EQ(pages(), 1u);

    // The link asks for product 2 and gets "two", which is second in the list and has SKU 2,
    // though the delivery names just "one".
    Tap({500, 900});
    EXPECT_EQ(shop->bought, "two");
    Told();
    screens.Destroy("HOME");
    EXPECT_EQ(pages(), 1u) << "here letters' case counts";
    // The page goes by the name in its delivery, though the wish that won said HOME. The second
    // call finds nothing to close and tells nothing.
    screens.Destroy("home");
    screens.Destroy("home");
    EXPECT_EQ(pages(), 0u);
    EXPECT_EQ(Told(), "gone\n");

    write("hero.png", "rubbish");
    EXPECT_FALSE(Wait(screens.Show("home", {canvas})));
    EXPECT_EQ(Told(), "render_requested\nrender_failure (render failed)\n");
    EXPECT_FALSE(runtime.files.Exists(page + "catalog.json")) << "what is damaged is fetched again";
}

TEST_F(OfferTest, WhoeverHearsThatAPageIsGoneMayAskForOthersAndChangeThem) {
    const string address = "https://live.example/pages/fair/catalog.json";
    WritePage(address, "catalog.json", "{}");
    WritePage(address, "assetMapping.json", R"({"template": "template.html"})");
    WritePage(address, "template.html", "<body><div></div>");
    const string rest =
        R"(", "enabled": true, "products": [{"id": "one", "price": {"sku": "1"}}], "deliveries":
        [{"sections": ["home"], "productIds": ["one"], "assetBundle": {"address": ")" +
        address + R"("}}]})";
    const string offers =
        R"({"offers": [{"id": "a)" + rest + R"(, {"id": "b)" + rest + R"(, {"id": "c)" + rest + "]}";
    OfferScreens& screens = sdk->Offers()->Screens();
    // Each deed serves both as what happens to the pages and as what the listener does on hearing
    // of their end. That makes 16 rounds, in which the screens are called again while they still
    // tell of a page.
    const std::map<string, std::function<void()>> deeds{
        {"asks", [&] { screens.AvailableOffers("home"); }},
        {"closes", [&] { screens.Destroy("home"); }},
        {"enables", [&] { sdk->Offers()->EnableOffer("c", "test", "1"); }},
        {"fetches", [&] { sdk->Offers()->GetOffers(); }}};
    const Engine::Handle<Engine::Canvas> canvas = Make(R"({ "Canvas": {} })").Get<Engine::Canvas>();
    for (const auto& [reason, end] : deeds) {
        for (const auto& [answer, react] : deeds) {
            shop->over.clear();
            ASSERT_TRUE(Fetch(offers));
            Wait(screens.Prepare());
            ASSERT_TRUE(Wait(screens.Show("home", {canvas, canvas, canvas})));
            std::multiset<string> gone;
            const Engine::Subscription listening =
                OffersEvents::OnOfferDestroyed.Subscribe([&, &react = react](const OfferRenderArg& page) {
                    // The deed comes before the argument is read, so page and its offer have to
                    // last through whatever the deed changes.
                    react();
                    gone.insert(page.render.offer->id);
                });
            // From here on the shop turns down two of the three offers shown. The last Destroy
            // takes what the deed left, and the multiset would show a page that was told of twice.
            shop->over = {"a", "b"};
            end();
            screens.Destroy("home");
            EXPECT_EQ(gone, (std::multiset<string>{"a", "b", "c"})) << reason << ", " << answer;
            OffersEvents::OnOfferDestroyed.Unsubscribe(listening);
        }
    }

    // One that is hidden goes when it is wished for anew. Two such wishes leave no page that nobody can
    // close.
    shop->over.clear();
    ASSERT_TRUE(Fetch(offers));
    Wait(screens.Prepare());
    ASSERT_TRUE(Wait(screens.Show("home", {canvas})));
    canvas->Object().SetActive(false);
    std::vector<Task<Result<>>> wishes;
    const auto wish = [&] { wishes.push_back(screens.Show("home", {canvas})); };
    // If the old page goes while Show is still running, that wish's task hasn't been stored yet
    // and wishes is empty, so a second wish starts inside the first. Once a task is stored, no
    // more are added.
    OffersEvents::OnOfferDestroyed.Subscribe([&](const OfferRenderArg&) {
        if (wishes.empty()) wish();
    });
    wish();
    // Which wish wins doesn't matter here. wishes has entries by now, so the listener adds none
    // while this loop goes over it.
    for (const Task<Result<>>& shown : wishes) Wait(shown).Ignore();
    EXPECT_TRUE(canvas->Object().IsActive());
    screens.Destroy("home");
    runtime.RunFrame();
    EXPECT_TRUE(canvas->Object().Children().empty());
}

}  // namespace
}  // namespace VUV::Liveops::Offers

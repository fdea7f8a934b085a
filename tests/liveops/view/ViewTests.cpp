/*
 * Opens offers made of small pages and checks what a player would see and tap: places, texts,
 * countdowns, moving pictures and videos. Open prepares the folder's assets and builds a
 * controller. A test then calls Load, runs frames until the files have been read, and goes on with
 * Show, Hide or Destroy. What the controller has loaded can be asked of the fixture's own loader.
 * The clock is set to the start of 2030, so dates in the pages lie before or after it in every
 * run.
 */
#include <chrono>

#include "engine/core/DateText.h"
#include "engine/data/ReadData.h"
#include "engine/draw/Picture.h"
#include "engine/storage/Files.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "liveops/core/assets/FolderAssetLoader.h"
#include "liveops/core/logging/DezoLogger.h"
#include "liveops/view/DynamicViewController.h"
#include "liveops/view/GifController.h"
#include "liveops/view/VideoPlayer.h"
#include "tests/engine/UiTest.h"

namespace VUV::Liveops::DynamicRenderer {
namespace {

using namespace Engine;
using Core::AssetLoader::AssetKeyType;
using Core::AssetLoader::AssetType;
using Core::AssetLoader::FolderAssetLoader;

class ViewTest : public UiTest {
protected:
    ViewTest() {
        runtime.clock.SetUtcNow(*ParseDate("2030-01-01T00:00:00Z"));
        WriteOffer();
    }
    // The events outlive the fixture and their listeners hold a test's locals, so they are emptied
    // before the next test.
    ~ViewTest() override { DynamicRendererEvents::Reset(); }

    void WriteOffer() {
        // "buy" names a picture of the game instead of a file in the folder, so it has no ending.
        // The card is twice as wide as it is high, which the test on shapes counts on.
        folder.Write("offer/assetMapping.json",
                     R"({"template": "a.html", "card": "card.png", "buy": "picture"})");
        folder.Write("offer/a.html", "<p>");
        EXPECT_TRUE(Picture(200, 100).WritePng(folder.path / "offer/card.png"));
    }

    // Runs until what is read on other threads has come.
    void Wait(const std::function<bool()>& isDone) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
        while (!isDone() && std::chrono::steady_clock::now() < end) runtime.RunFrame();
        ASSERT_TRUE(isDone());
    }

    std::unique_ptr<DynamicViewController> Open(const std::string& body,
                                                std::shared_ptr<AttributeLoader> attributes = {},
                                                const Countdown& countdown = {}) {
        // The files of an offer have to be in the folder by now. A test that needs others writes
        // them before it calls Open.
        const auto prepared = assets.PrepareAssets();
        Wait([&] { return prepared.IsDone(); });
        DynamicView::Options options;
        options.logger = std::make_shared<Vuderaz::DezoLogger::DezoLogger>();
        options.assetLoader = assets;
        options.name = "weekend";
        options.attributeLoader = std::move(attributes);
        options.countdown = countdown;
        auto parser = std::make_unique<DynamicViewHTMLParser>("<body>" + body, Viewport{1080, 1920});
        // Has to be a std::string, as the listeners take it back with any_cast, which would throw
        // for a plain literal.
        return std::make_unique<DynamicViewController>(std::move(options), std::move(parser),
                                                       std::string("an offer"));
    }

    FolderAssetLoader assets{"weekend", folder.path / "offer"};
};

TEST_F(ViewTest, AnOfferIsShownTappedAndGivenBack) {
    std::vector<std::string> happened;
    const auto note = [&](const char* what) {
        return [&happened, what](const DynamicControllerArgs& args) {
            happened.push_back(what + std::any_cast<std::string>(args.controller->Context()));
        };
    };
    DynamicRendererEvents::OnLoad.Subscribe(note("load "));
    DynamicRendererEvents::OnShow.Subscribe(note("show "));
    DynamicRendererEvents::OnDestroyed.Subscribe(note("destroy "));
    DynamicRendererEvents::OnCTA.Subscribe(
        [&](const DynamicControllerCTAArgs& args) { happened.push_back(args.action + " " + args.event); });

    const auto offer = Open(
        "<div style='position:absolute;left:10%;top:25%;width:50%;background-image:url({card})'>"
        "<a data-cta='offer://purchase' "
        "style='position:absolute;left:50%;top:50%;width:25%;height:50%'><p>price</p></a>"
        "<p style='width:10vw;height:10vh'>free</p></div>",
        std::make_shared<AttributeLoader>(std::any(),
                                          OrderedMap<std::string, std::string>{{"price", "$4.99"}}));
    offer->Load();
    EXPECT_TRUE(happened.empty()) << "pictures take a while";
    Wait([&] { return !happened.empty(); });
    offer->Show();
    runtime.RunFrame();
    // A copy, since Destroy gives the picture back and its name is still needed to see that it is
    // gone.
    const Name picture = *assets.GetAsset<Name>("card");
    EXPECT_TRUE(runtime.sprites.Contains(picture));

    SceneObject& card = *offer->View().ViewObject();
    // Templates measure from the top, Area from the bottom. On 1080 x 1920 the card begins at 108
    // and is 540 x 1440, down to the lower edge. The button begins at 108 + 270 = 378 and is 135
    // wide, a quarter of 540. The free text measures by the screen, 108 x 192, and hangs from the
    // card's top: 1440 - 192 = 1248.
    EXPECT_EQ(OnScreen(card), (Area{108, 0, 540, 1440}));
    SceneObject& button = *card.Children()[0];
    EXPECT_EQ(OnScreen(button), (Area{378, 0, 135, 720}));
    EXPECT_EQ(OnScreen(*card.Children()[1]), (Area{108, 1248, 108, 192}));
    EXPECT_EQ(button.GetInChildren<Label>()->Text(), "$4.99") << "the label called the price by its name";
    EXPECT_EQ(card.Children()[1]->GetInChildren<Label>()->Text(), "free");

    Tap({400, 300});
    offer->Destroy();
    runtime.RunFrame();
    EXPECT_FALSE(offer->View().ViewObject());
    EXPECT_FALSE(runtime.sprites.Contains(picture));
    EXPECT_TRUE(runtime.sprites.Contains("picture")) << "the game's own pictures stay";
    const std::vector<std::string> expected{"load an offer", "show an offer", "event offer://purchase",
                                            "destroy an offer"};
    EXPECT_EQ(happened, expected);
}

TEST_F(ViewTest, PicturesKeepTheirShapeWhereTheTemplateLeavesIt) {
    const auto offer = Open(
        "<div><img src='{card}' style='height:10%'><div "
        "style='position:absolute;left:0;right:0;top:0;bottom:0'>"
        "<img src='{card}' style='width:50%;height:50%;max-height:20vh'></div></div>");
    offer->Load();
    Wait([&] { return offer->View().ViewObject() != nullptr; });
    offer->Show();
    runtime.RunFrame();
    const auto& objects = offer->View().ViewObject()->Children();
    // The picture is 200 x 100, so a width of 1080 asks for a height of 540, and the height of 10%
    // gives way. It hangs from the top: 1920 - 540 = 1380.
    EXPECT_EQ(OnScreen(*objects[0]), (Area{0, 1380, 1080, 540}));
    // Half of each side would be 540 x 960. 20vh allows a height of 384, which is 0.4 of 960, so
    // the width shrinks to 0.4 x 540 = 216.
    EXPECT_EQ(OnScreen(*objects[1]->Children()[0]), (Area{0, 1536, 216, 384}))
        << "too high, and so less wide too";
}

TEST_F(ViewTest, ACountdownKnowsTheTimeAlsoAfterItWasHidden) {
    const auto offer = Open(
        "<div><span class='timer' enddatetime='2030-01-01T01:00:06'></span>"
        "<span class='timer' enddatetime='2029-12-31T23:00:00Z'></span></div>");
    offer->Load();
    Wait([&] { return offer->View().ViewObject() != nullptr; });
    const auto& objects = offer->View().ViewObject()->Children();
    // An end in the past leaves the element without a label, rather than with one that stands at
    // zero.
    EXPECT_TRUE(objects[1]->Children().empty()) << "nobody counts down to what has passed";
    const Label& text = *objects[0]->GetInChildren<Label>(true);
    // Reading the files took frames, and so some time.
    runtime.clock.SetUtcNow(*ParseDate("2030-01-01T00:00:00Z"));
    offer->Show();
    EXPECT_EQ(text.Text(), "1h 5s");
    runtime.RunFor(1);
    EXPECT_EQ(text.Text(), "1h 4s");
    offer->Hide();
    runtime.RunFor(3);
    // No frame runs between Show and the check, so Show itself has to bring the text up to date:
    // three hidden seconds after 1h 4s it says 1h 1s.
    offer->Show();
    EXPECT_EQ(text.Text(), "1h 1s");
}

TEST_F(ViewTest, OffersCountDownAsTheGameDoes) {
    // The first function moves the end on by two days, from 31 December to 2 January, so about 24
    // hours remain by the runtime's clock. Loading takes a few frames off that, which rounding to
    // hours hides.
    const Countdown ofGame{[](DateTime moment) { return moment + std::chrono::days(2); },
                           [](TimeSpan left) {
                               return std::to_string(std::chrono::round<std::chrono::hours>(left).count()) +
                                      " Stunden";
                           }};
    // It has passed by the device's clock, which was turned.
    const auto offer = Open("<span class='timer' enddatetime='2029-12-31T00:00:00Z'></span>", {}, ofGame);
    offer->Load();
    Wait([&] { return offer->View().ViewObject() != nullptr; });
    offer->Show();
    EXPECT_EQ(offer->View().ViewObject()->GetInChildren<Label>(true)->Text(), "24 Stunden");
}

TEST_F(ViewTest, MovingPicturesGoRoundAndLeaveNoneOut) {
    SceneObject& screen = Make(R"({ "Canvas": {}, "children": [
        { "name": "A", "UiRect": { "size": [160, 10] }, "Image": { "sprite": "picture" } } ] })");
    SceneObject& object = *screen.Find("A");
    auto& animation = object.Add<GifController>();
    ASSERT_TRUE(runtime.sprites.Add("second", Picture(100, 100)));
    animation.Setup({{"picture", 0.1f}, {"second", 0.1f}}, true);
    EXPECT_EQ(UiRect::Of(object)->Size(), Vec2(160, 120));
    // One step is longer than both pictures together, 0.25 against 0.2 seconds. By time alone the
    // first picture would be due again, but a frame moves on by one picture, so "second" is seen.
    // The height follows the shape: a square picture 160 wide is 160 high.
    runtime.clock.SetFrameStep(std::chrono::milliseconds(250));
    runtime.RunFrame();
    EXPECT_EQ(object.Get<Image>()->GetSprite(), Name("second"));
    EXPECT_EQ(UiRect::Of(object)->Size(), Vec2(160, 160));
    runtime.RunFrame();
    EXPECT_EQ(object.Get<Image>()->GetSprite(), Name("picture"));
}

TEST_F(ViewTest, AnOfferWithoutItsPicturesStaysAway) {
    bool loaded = false;
    DynamicRendererEvents::OnLoad.Subscribe([&](const DynamicControllerArgs&) { loaded = true; });
    const auto offer = Open("<img src='{card}'><img src='{nothing}'>");
    runtime.RunFrame();
    Journal::Instance().TakeNew();
    offer->Load();
    std::string log;
    Wait([&] {
        for (const auto& entry : Journal::Instance().TakeNew()) log += entry.text;
        return !log.empty();
    });
    EXPECT_NE(log.find("Error to cache assets: Asset nothing not found"), std::string::npos) << log;
    EXPECT_FALSE(loaded);
    // The card does exist, but one missing asset fails the whole offer, and then the card isn't
    // kept either.
    EXPECT_EQ(assets.GetAsset<Name>("card"), nullptr);

    FolderAssetLoader patient("weekend", folder.path / "offer", {{AssetType::Sprite, Name("picture")}});
    const auto prepared = patient.PrepareAssets();
    Wait([&] { return prepared.IsDone(); });
    EXPECT_TRUE(patient.LoadAssets({{"nothing", AssetType::Sprite}}).Get());
    EXPECT_EQ(*patient.GetAsset<Name>("nothing"), "picture") << "something else stands in";
    EXPECT_FALSE(patient.LoadAssets({{"nobody", AssetType::Text}}).Get());
}

TEST_F(ViewTest, AnOfferMayHaveLettersOfItsOwn) {
    folder.Write("offer/assetMapping.json", R"({"fair": "fair.ttf", "damaged": "bad.ttf"})");
    folder.Write("offer/bad.ttf", "no font");
    std::filesystem::copy(LOOPRIDE_BUILT_CONTENT "/fonts/BalooBhaijaan2-500.ttf",
                          folder.path / "offer/fair.ttf");
    const auto label = Open("<p style='font-family:fair;font-size:20px'>Hello</p>");
    label->Load();
    Wait([&] { return label->View().ViewObject() != nullptr; });
    label->Show();
    runtime.RunFrame();
    const Label* const text = label->View().ViewObject()->GetInChildren<Label>();
    ASSERT_FALSE(text->Layout().Glyphs().empty());
    // The label's style has a weight under which the offer's font is found, so the letters come
    // from that font and not from the one for 600.
    EXPECT_EQ(text->Layout().Glyphs().at(0).letter->font, &runtime.fonts.Own(text->Style().weight));
    EXPECT_NE(text->Layout().Glyphs().at(0).letter->font, &runtime.fonts.Own(600));
    EXPECT_FALSE(assets.LoadAssets({{"damaged", AssetType::Font}}).Get());
}

TEST_F(ViewTest, AVideoBeginsAtOnceAndRepeats) {
    EXPECT_EQ(VideoReader::Open("no video"), nullptr);
    const auto read = [](const std::string& name) {
        return *ReadWholeFile(LOOPRIDE_SOURCE "/tests/fuzz/seeds/Videos/" + name);
    };
    EXPECT_EQ(VideoReader::Open(read("broken-first-picture.ogv")), nullptr);
    // Red, then blue, ten pictures a second.
    const std::string file = read("blink.ogv");
    EXPECT_EQ(VideoReader::Open(file.substr(0, file.size() / 2)), nullptr);
    SceneObject& screen =
        Make(R"({ "Canvas": {}, "children": [ { "name": "Panel", "UiRect": {}, "Image": {} } ] })");
    auto& player = screen.Find("Panel")->Add<VideoPlayer>();
    player.Play(VideoReader::Open(file));
    const auto isRed = [&] {
        const Sprite& shown = runtime.sprites.Get(screen.Find("Panel")->Get<Image>()->GetSprite());
        const std::uint8_t* pixel = runtime.sprites.Pages()[shown.page].picture->At(16, 8);
        return pixel[0] > 200 && pixel[2] < 60;
    };
    DrawList shown;
    for (const bool expected : {true, false, true, false}) {
        EXPECT_EQ(isRed(), expected);
        DrawList now;
        now.Begin(runtime.screen.Size());
        runtime.stage.Draw(now);
        // The list is compared with that of the round before and then takes its place. The first
        // round compares with an empty list.
        EXPECT_FALSE(now == std::exchange(shown, now)) << "a window shows only what looks different";
        // A little more than the 0.1 seconds of one picture, so each round moves on by one: after
        // 0.11, 0.22 and 0.33 seconds blue, red and blue are due.
        runtime.RunFor(0.11);
    }
}

TEST_F(ViewTest, WhatWasClosedWhileItLoadedStaysAway) {
    const auto closed = Open("<img src='{card}'>");
    closed->Load();
    // No frame runs between Load and Destroy. The second offer wants the same picture through the
    // same loader, and has to get it although the first was closed.
    closed->Destroy();
    const auto wanted = Open("<img src='{card}'>");
    wanted->Load();
    Wait([&] { return wanted->View().ViewObject() != nullptr; });
    runtime.RunFor(1);
    EXPECT_EQ(closed->View().ViewObject(), nullptr);
}

TEST_F(ViewTest, AnOfferWhoseCanvasHasGoneDoesntTakeTheScreen) {
    SceneObject& screen = Make(R"({ "Canvas": {} })");
    DynamicView::Options options;
    options.canvas = screen.Get<Canvas>();
    DynamicView view(std::move(options));
    screen.Destroy();
    runtime.RunFrame();
    // The canvas that the options named is gone by now. Load then makes nothing, rather than a
    // canvas of its own as for the offers opened without one.
    view.Load({{ObjectConfig{}}});
    EXPECT_EQ(view.ViewObject(), nullptr);
    EXPECT_EQ(view.Canvas(), nullptr);
}

TEST_F(ViewTest, OnAnotherScreenItsPlacesAreOthers) {
    const auto offer = Open("<div style='position:absolute;left:0%;top:0%;width:50%;height:50%'></div>");
    offer->Load();
    Wait([&] { return offer->View().ViewObject() != nullptr; });
    offer->Show();
    runtime.RunFrame();
    EXPECT_EQ(OnScreen(*offer->View().ViewObject()), (Area{0, 960, 540, 960}));
    runtime.screen.Resize({1080, 2400});
    // Whoever looks has it laid out.
    EXPECT_EQ(OnScreen(offer->View().Canvas()->Object()), (Area{0, 0, 1080, 2400}));
    runtime.RunFrame();
    EXPECT_EQ(OnScreen(*offer->View().ViewObject()), (Area{0, 1200, 540, 1200}));
    EXPECT_EQ(offer->View().Canvas()->Object().Children().size(), 1U);
}

TEST_F(ViewTest, OneOfferCanBeOnTheScreenTwice) {
    const auto first = Open("<img src='{card}'>");
    first->Load();
    Wait([&] { return first->View().ViewObject() != nullptr; });
    {
        // This second loader for the same offer ends with the block. The picture has to stay,
        // because the first offer still uses it.
        FolderAssetLoader again("weekend", folder.path / "offer");
        const auto prepared = again.PrepareAssets();
        Wait([&] { return prepared.IsDone(); });
        const auto loaded = again.LoadAssets({{"card", AssetType::Sprite}});
        Wait([&] { return loaded.IsDone(); });
        EXPECT_TRUE(loaded.Get());
    }
    EXPECT_TRUE(runtime.sprites.Contains(*assets.GetAsset<Name>("card")));
}

// Of those that come with the game, so that nobody finds out on the screen.
TEST_F(ViewTest, EveryOfferHasAllThatItsTemplateNames) {
    const std::filesystem::path content = LOOPRIDE_SOURCE "/content";
    int offers = 0;
    for (const auto& entry : std::filesystem::directory_iterator(content / "offers")) {
        if (!entry.is_directory()) continue;
        ++offers;
        const std::string name = entry.path().filename();
        OrderedMap<std::string, std::string> mapping;
        DataReader().Read(ParseJson(*ReadWholeFile(entry.path() / "assetMapping.json")), mapping);
        // A template may name other pictures for a screen held sideways, so it is parsed for both
        // ways.
        for (const Viewport canvas : {Viewport{1080, 1920}, Viewport{1920, 1080}}) {
            const auto config =
                DynamicViewHTMLParser(*ReadWholeFile(entry.path() / "template.html"), canvas).Parse();
            ASSERT_TRUE(config) << name;
            EXPECT_EQ(config->objects.size(), 1) << name << ": only the outermost object goes with the offer";
            for (const AssetKeyType& asset : config->GetRequiredAssets()) {
                const std::string* const source = mapping.Find(asset.key);
                // A text that names no font asks for "default", which an offer needn't map.
                ASSERT_TRUE(source || asset.key == "default") << name << " has no " << asset.key;
                if (!source) continue;
                const bool isOwn = source->ends_with(".png");
                // A name that ends in .png belongs to the offer's own folder, another to the
                // game's pictures. Either way the drawing is looked for: card.png leads to
                // card.svg beside the template.
                const auto drawing = (isOwn ? entry.path() : content / "pictures") / *source;
                const bool isThere = asset.type == AssetType::Font
                                         ? runtime.textStyles.Find(*source) != nullptr
                                         : exists(std::filesystem::path(drawing).replace_extension(".svg"));
                EXPECT_TRUE(isThere) << name << " has no " << *source;
            }
        }
    }
    EXPECT_GT(offers, 0);
}

TEST_F(ViewTest, AssetsStayWithinTheirFolder) {
    // This file does exist one level up, so "up" doesn't fail for want of a file. In
    // std::filesystem an absolute path joined to a folder replaces it, which is what "root" tries.
    // "no" names a page where a picture is wanted.
    folder.Write("secret.txt", "secret");
    folder.Write("offer/assetMapping.json",
                 R"({"up": "../secret.txt", "root": "/etc/hostname", "no": "a.html"})");
    const auto prepared = assets.PrepareAssets();
    Wait([&] { return prepared.IsDone(); });
    ASSERT_TRUE(prepared.Get());
    for (const AssetKeyType& asset : std::vector<AssetKeyType>{
             {"up", AssetType::Text}, {"root", AssetType::Text}, {"no", AssetType::Sprite}}) {
        const auto load = assets.LoadAssets({asset});
        Wait([&] { return load.IsDone(); });
        EXPECT_FALSE(load.Get()) << asset.key;
    }
}

TEST(Loggers, SayWhatTheirTextsName) {
    using Vuderaz::DezoLogger::DezoLogger;
    Journal::Instance().SetEcho(false);
    Journal::Instance().Reset();
    DezoLogger logger;
    logger.logLevel = Vuderaz::Logging::LogLevel::Warning;
    logger.LogInfo("too little");
    logger.LogError("{offer} lacks {key} {0:N1}", "weekend", "card", 2);
    // Names in braces become numbers in the order in which they appear. With no values, or too few
    // as in the next call, the text keeps {0} and {1} and is still written.
    logger.LogWarning("{player} stays");
    logger.LogWarning("{player} has {count}", "Ann");
    // The logger that WithFields gives doesn't take over the level set above, so this info is
    // written while "too little" is not.
    logger.WithFields({{"offer", 7}})->LogInfo("grave or not");
    std::vector<std::string> texts;
    for (const auto& entry : Journal::Instance().TakeNew()) texts.push_back(entry.text);
    ASSERT_EQ(texts.size(), 4u);
    EXPECT_NE(texts[0].find("weekend lacks card"), std::string::npos) << texts[0];
    EXPECT_NE(texts[1].find("{0} stays\n Fields: "), std::string::npos) << texts[1];
    EXPECT_NE(texts[2].find("{0} has {1}"), std::string::npos) << texts[2];
    EXPECT_NE(texts[3].find(R"({"offer":7})"), std::string::npos) << texts[3];
}

}  // namespace
}  // namespace VUV::Liveops::DynamicRenderer

/*
 * Checks how templates are loaded, counted and let go, through factories and through the catalog
 * directly. Loads are only asked for in a call and arrive in a later frame, so the tests run
 * frames between asking and looking.
 */
#include <gtest/gtest.h>

#include "engine/frame/Runtime.h"
#include "engine/storage/AssetsFactory.h"
#include "tests/support/TestFolder.h"

namespace Engine {
namespace {

class AssetTest : public testing::Test {
protected:
    // The templates are written after the runtime was built on the folder, so they have to be
    // looked up when they are asked for.
    AssetTest() {
        Journal::Instance().Reset();
        Journal::Instance().SetEcho(false);
        for (const char* name : {"Offer", "Pass"})
            folder.Write("templates/" + std::string(name) + ".json", R"({ "Turning": {} })");
    }

    TestFolder folder;
    Runtime runtime{{Clock::Source::Hand, {folder.path}}};
    AssetCatalog& catalog = runtime.assetCatalog;
};

TEST_F(AssetTest, AFactoryIsReadyOnceAllItsTemplatesAreThere) {
    EXPECT_TRUE(AssetsFactory({}).IsReady());
    AssetsFactory factory({"Offer", "Pass"});
    factory.LoadAsset("Offer");
    factory.LoadAsset("Pass");
    EXPECT_FALSE(factory.IsReady()) << "nothing arrives inside the call";
    runtime.RunFrame();
    EXPECT_TRUE(factory.IsReady());

    AssetsFactory broken({"Offer", "Lost"});
    broken.LoadAsset("Offer");
    broken.LoadAsset("Lost");
    runtime.RunFrame();
    EXPECT_FALSE(broken.IsReady());
    EXPECT_EQ(Journal::Instance().TakeNew().back().text,
              "Asset 'Lost' can't be loaded: templates/Lost: there is no such file");

    // The last one to let go takes the template out of memory.
    const Handle<SceneObject> offer = runtime.templates.Get("Offer");
    factory.Dispose();
    runtime.RunFrame();
    EXPECT_TRUE(offer);
    broken.Dispose();
    runtime.RunFrame();
    EXPECT_FALSE(offer);
    { AssetsFactory({"Pass"}).LoadAsset("Pass"); }
    // The factory in the line above is gone before its load arrives, and this frame has to get by
    // without it.
    runtime.RunFrame();
}

TEST_F(AssetTest, WhatIsMissingHasToTravelFirst) {
    catalog.DeclareMissing("Offer", 3 << 20);
    // Only "Offer" was declared missing, so "Pass" adds nothing to the sum of 3 << 20, which is
    // 3145728.
    const auto size = catalog.DownloadSize({"Offer", "Pass"});
    EXPECT_FALSE(size.IsDone());
    runtime.RunFrame();
    EXPECT_EQ(size.Get(), 3 << 20);
    const auto offer = catalog.LoadTemplate("Offer");
    // The journey takes more than half a second and is over after 1.1; from then on nothing is
    // left to download.
    runtime.RunFor(0.5);
    EXPECT_FALSE(offer.IsDone());
    runtime.RunFor(0.6);
    EXPECT_TRUE(offer.Get());
    const auto sizeAfter = catalog.DownloadSize({"Offer"});
    runtime.RunFrame();
    EXPECT_EQ(sizeAfter.Get(), 0);
}

}  // namespace
}  // namespace Engine

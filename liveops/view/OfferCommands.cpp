#include "liveops/view/OfferCommands.h"

#include <nlohmann/json.hpp>

#include <chrono>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <thread>

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/frame/Runtime.h"
#include "engine/storage/Content.h"
#include "liveops/core/assets/FolderAssetLoader.h"
#include "liveops/core/logging/DezoLogger.h"
#include "liveops/view/DynamicViewController.h"

namespace VUV::Liveops::DynamicRenderer {
namespace {

using Core::AssetLoader::AssetType;
using Core::AssetLoader::FolderAssetLoader;

// Runs frames until something that other threads read has come. Driven frames are over sooner than any file
// is read.
void Wait(Engine::Drive& drive, const std::function<bool()>& hasCome) {
    constexpr double patience = 60;  // seconds of the game
    const auto look = [&] {
        const bool isThere = hasCome();
        if (!isThere) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return isThere;
    };
    drive.RunUntil(look, patience, "the offer");
}

void Finish(Engine::Drive& drive, const Engine::Task<Engine::Result<>>& task) {
    Wait(drive, [&] { return task.IsDone(); });
    if (const Engine::Result<> done = task.Get(); !done)
        throw std::runtime_error(Engine::Describe(done.error()));
}

// The texts that a shop would give: {"price": "$4.99"}.
std::shared_ptr<AttributeLoader> ReadAttributes(const std::string& folder) {
    Engine::OrderedMap<std::string, std::string> attributes;
    if (const auto text = Engine::Content::Current().Text(folder + "/attributes")) {
        Engine::DataReader().Read(Engine::ParseJson(*text), attributes);
    }
    return std::make_shared<AttributeLoader>(std::any(), attributes);
}

class Preview {
public:
    Preview(Engine::Drive& drive, const std::string& name) {
        const std::string folder = "offers/" + name;
        const auto list = Engine::Content::Current().Find(folder + "/assetMapping");
        if (!list) throw std::invalid_argument("There is no offer " + name);
        assets = std::make_unique<FolderAssetLoader>(name, list->parent_path());
        Finish(drive, assets->PrepareAssets());
        Finish(drive, assets->LoadAssets({{"template", AssetType::Text}}));

        DynamicView::Options options;
        options.logger = std::make_shared<Vuderaz::DezoLogger::DezoLogger>();
        options.assetLoader = *assets;
        options.name = name;
        options.attributeLoader = ReadAttributes(folder);
        auto parser = std::make_unique<DynamicViewHTMLParser>(*assets->GetAsset<std::string>("template"),
                                                              ScreenCanvas(), options.logger);
        offer = std::make_unique<DynamicViewController>(std::move(options), std::move(parser));
        offer->Load();
        Wait(drive, [this] { return offer->View().ViewObject() != nullptr; });
        offer->Show();
    }
    ~Preview() {
        if (offer) offer->Destroy();
    }

    const IDynamicViewController* Offer() const { return offer.get(); }

private:
    std::unique_ptr<FolderAssetLoader> assets;
    std::unique_ptr<DynamicViewController> offer;
};

}  // namespace

void AddOfferCommands(Engine::Drive& drive) {
    const auto shown = std::make_shared<std::unique_ptr<Preview>>();
    DynamicRendererEvents::OnCTA.Subscribe([shown](const DynamicControllerCTAArgs& args) {
        Engine::Log("The offer's button asks for the " + args.action + " " + args.event);
        const bool isShown = *shown && (*shown)->Offer() == args.controller;
        if (isShown && args.event == "offer://close") args.controller->Destroy();
    });
    drive.Add("offer [NAME]", "shows the offer of that name, or none",
              [&drive, shown](const Engine::Drive::Words& words) {
                  shown->reset();
                  if (words.Count() > 0) *shown = std::make_unique<Preview>(drive, words.Text(0));
                  drive.Game().RunFrame();
                  return Engine::Json{{"ok", true}};
              });
}

}  // namespace VUV::Liveops::DynamicRenderer

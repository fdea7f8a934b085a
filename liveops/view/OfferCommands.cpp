/*
 * Adds a command that puts an offer from the content folder on the screen, to look at it without a
 * shop. AddOfferCommands makes one Shown, which the command shares and which holds the current
 * Preview. ShowOffer takes the old preview down, makes a new one and waits for Preview::Show,
 * which loads the files, reads the texts, and only then makes the parser and the controller. A
 * listener closes the offer when its own button asks for that.
 */
#include "liveops/view/OfferCommands.h"

#include <nlohmann/json.hpp>

#include <memory>
#include <stdexcept>
#include <string>

#include "engine/core/Journal.h"
#include "engine/core/NumberFormat.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"
#include "liveops/core/assets/FolderAssetLoader.h"
#include "liveops/core/logging/DezoLogger.h"
#include "liveops/view/DynamicViewController.h"

namespace VUV::Liveops::DynamicRenderer {
namespace {

using Core::AssetLoader::AssetType;
using Core::AssetLoader::FolderAssetLoader;

// What other threads read.
Engine::Task<> Finish(Engine::Task<Engine::Result<>> task) {
    // A failure becomes an exception, so the code after a Finish can rely on the work being done.
    if (const Engine::Result<> done = co_await Engine::FromOthers(std::move(task)); !done)
        throw std::runtime_error(Engine::Describe(done.error()));
}

template <class T>
using ByName = Engine::OrderedMap<std::string, T>;

// Nothing where there is no such file.
template <class T>
ByName<T> ReadFile(const std::string& file) {
    ByName<T> read;
    const auto text = Engine::Content::Current().Text(file);
    Engine::DataReader::Within(
        file + ".json", [&] { Engine::DataReader().Read(Engine::ParseJson(text.value_or("{}")), read); });
    return read;
}

// What the page says, and what a shop would add: {"price 1": "$4.99", "AWARD_COINS 1": 17000}.
std::shared_ptr<AttributeLoader> ReadAttributes(const std::string& folder, const std::string& language) {
    const std::string file = folder + "/attributes";
    ByName<std::string> attributes;
    for (const auto& [name, told] : ReadFile<Engine::Json>(file)) {
        std::string& text = attributes.Add(name);
        // Whole numbers are written in the manner of the language; other values are read as text.
        if (told.is_number_integer()) {
            text = Engine::FormatNumber(told.get<std::int64_t>(), "N0", language);
        } else {
            Engine::DataReader::Within(file + ".json." + name,
                                       [&] { Engine::DataReader().Read(told, text); });
        }
    }
    for (const auto& [name, languages] : ReadFile<ByName<std::string>>(folder + "/texts")) {
        const std::string* text = languages.Find(language);
        // A text that lacks the language stops the preview instead of leaving its name on the
        // screen.
        if (!text) throw std::invalid_argument("No " + name + " in " + language);
        // Texts come after the attributes, so one of the same name takes the attribute's place.
        attributes.Set(name, *text);
    }
    return std::make_shared<AttributeLoader>(std::any(), attributes);
}

class Preview {
public:
    Preview(const std::string& name, std::string language) : name(name), language(std::move(language)) {
        // As it was built: its pictures lie there, and the page has its whole style.
        const auto picture = Engine::Content::Current().Find(Folder() + "/dim", {".png"});
        if (!picture) throw std::invalid_argument("There is no offer " + name);
        assets = std::make_unique<FolderAssetLoader>(name, picture->parent_path());
    }
    ~Preview() {
        // There is no offer yet if Show failed before it made one.
        if (offer) offer->Destroy();
    }

    // Ends when it stands there.
    Engine::Task<> Show() {
        // The order matters: the template is loaded before it is read below, where it is used
        // without a check because Finish would have thrown.
        co_await Finish(assets->PrepareAssets());
        co_await Finish(assets->LoadAssets({{"template", AssetType::Text}}));

        DynamicView::Options options;
        options.logger = std::make_shared<Vuderaz::DezoLogger::DezoLogger>();
        options.assetLoader = *assets;
        options.name = name;
        options.attributeLoader = ReadAttributes(Folder(), language);
        // The canvas is measured once, here; the parser keeps its own copy.
        auto parser = std::make_unique<DynamicViewHTMLParser>(*assets->GetAsset<std::string>("template"),
                                                              ScreenCanvas(), options.logger);
        // The options are moved away, so the parser has to take the logger from them before.
        offer = std::make_unique<DynamicViewController>(std::move(options), std::move(parser));
        co_await Finish(offer->Load());
        offer->Show();
    }

    const IDynamicViewController* Offer() const { return offer.get(); }

private:
    std::string Folder() const { return "offers/" + name; }

    std::string name, language;
    // Stands before the offer so that it is destroyed after it, as the offer was given these
    // assets.
    std::unique_ptr<FolderAssetLoader> assets;
    std::unique_ptr<DynamicViewController> offer;
};

// The one on the screen, if any. It goes with the command that has put it there.
struct Shown : Engine::Handled {
    std::unique_ptr<Preview> preview;
};

// Both parameters are taken by value: they live on in the coroutine while it waits, when the
// caller's words may be gone.
Engine::Task<> ShowOffer(std::shared_ptr<Shown> shown, Engine::Words words) {
    // The old offer goes first, so two never stand there at once, and a failed command leaves
    // none.
    shown->preview.reset();
    if (words.Count() > 0) {
        auto preview = std::make_unique<Preview>(words.Text(0), words.Count() > 1 ? words.Text(1) : "en");
        co_await preview->Show();
        // Kept only once it is shown. If Show throws, the local preview takes its offer down.
        shown->preview = std::move(preview);
    }
    co_await Engine::FrameOver();
}

}  // namespace

void AddOfferCommands(Engine::Commands& commands) {
    const auto shown = std::make_shared<Shown>();
    // The listener has a handle and no share in the ownership, so the subscription doesn't keep
    // Shown alive.
    const Engine::Handle<Shown> self(*shown);
    DynamicRendererEvents::OnCTA.Subscribe(self, [self](const DynamicControllerCTAArgs& args) {
        Engine::Log("The offer's button asks for the " + args.action + " " + args.event);
        // The event is common to all offers, so the controller is compared, and a button of
        // another offer closes nothing here.
        const bool isShown = self->preview && self->preview->Offer() == args.controller;
        // The preview stays in Shown after this, and its destructor calls Destroy again, so
        // Destroy has to bear a second call.
        if (isShown && args.event == "offer://close") args.controller->Destroy();
    });
    commands.Add("offer [NAME [LANGUAGE]]", "shows the offer of that name, or none",
                 [shown](const Engine::Words& words) { return ShowOffer(shown, words); });
}

}  // namespace VUV::Liveops::DynamicRenderer

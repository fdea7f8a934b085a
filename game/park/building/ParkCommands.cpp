#include "game/park/building/ParkCommands.h"

#include "engine/data/ReadData.h"
#include "engine/drive/Commands.h"
#include "engine/scene/World.h"
#include "engine/storage/AssetCatalog.h"
#include "engine/ui/Spotlight.h"
#include "game/park/BusinessScene.h"
#include "game/park/Park.h"
#include "game/park/building/BuildMenuController.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/park/pages/ScrollerController.h"
#include "game/park/review/RateUs.h"
#include "game/park/section/SectionDownload.h"
#include "game/scenes/SceneCommands.h"
#include "game/state/GlobalManager.h"
#include "protocol/Messages.h"
#include "protocol/reward.pb.h"

namespace Game {
namespace {

Engine::Task<Engine::Json> AutoBuild(Engine::Words words) {
    if (!Engine::World::Current().FindOfType<BuildMenuController>())
        throw std::invalid_argument("the build menu isn't open");
    const int most = words.IntOr(0, 1000);
    int built = 0;
    for (; built < most && !Park::Instance().IsSectionCompleted(); ++built) {
        const Engine::Json pressed = co_await Engine::Commands::Current().Run("press BuildButton");
        if (pressed.contains("error")) break;
    }
    co_return Engine::Json{{"built", built}};
}

bool IsSection(const std::string& key) {
    const Rules::Parks& parks = GlobalManager::Instance().rules.parks;
    for (Rules::ParkPlace place; place.park < parks.Count(); ++place.park) {
        for (place.section = 0; parks.SectionAt(place); ++place.section) {
            if (SectionDownload::KeyOf(place) == key) return true;
        }
    }
    return false;
}

}  // namespace

void AddParkCommands(Engine::Commands& commands) {
    commands.AddMotionCheck([] {
        const auto* pages = Engine::World::Current().FindOfType<ScrollerController>();
        return pages && pages->Position() != static_cast<float>(pages->Current());
    });
    commands.AddMotionCheck([] {
        const auto* home = Engine::World::Current().FindOfType<Rivoze::Source::BusinessScene>();
        return home && home->IsAnythingAroundParkMoving();
    });
    commands.Add("autobuild [STAGES]", "builds in the open build menu as long as something can be paid",
                 AutoBuild);
    commands.Add("prize JSON",
                 R"(shows an award without giving it: {"type":"AWARD_CHEST","chest_data":{...}})",
                 [](const Engine::Words& words) {
                     protos::PlayerAward prize;
                     if (const auto read = Protocol::FromJson(words.Rest(0), prize); !read)
                         throw std::invalid_argument(Engine::Describe(read.error()));
                     if (!prize.has_chest_data() && prize.type() == protos::AWARD_UNKNOWN)
                         throw std::invalid_argument("this prize has no type");
                     SceneForDialog("park/Rewards");
                     return TellOpened(RewardsPopup::ShowPrize(prize));
                 });
    commands.Add("review", "asks for a review after the next two levels",
                 [](const Engine::Words&) { RateUs::Instance().ForceRateUsAfterNextLevel(); });
    commands.Add("missing SECTION SECONDS [BYTES]",
                 "lets a section come over a slow network: FirstPark/Section1",
                 [](const Engine::Words& words) {
                     if (!IsSection(words.Text(0)))
                         throw std::invalid_argument("there is no section '" + words.Text(0) + "'");
                     Engine::AssetCatalog& catalog = Engine::AssetCatalog::Current();
                     catalog.downloadSeconds = static_cast<float>(words.Number(1));
                     catalog.DeclareMissing(words.Text(0),
                                            static_cast<std::int64_t>(words.NumberOr(2, 4 * 1024 * 1024)));
                 });
    commands.Add("darken [BAR...]", "makes home dark but for some of its bars and buttons, or light again",
                 [](const Engine::Words& words) {
                     Engine::World& world = Engine::World::Current();
                     auto* darkness = world.FindOfType<Engine::Spotlight>();
                     if (!darkness) throw std::invalid_argument("home isn't there");
                     Engine::Lit lit;
                     for (std::size_t i = 0; i < words.Count(); ++i) {
                         Engine::SceneObject* bar = world.Find(words.Text(i));
                         if (!bar)
                             throw std::invalid_argument("there is no '" + words.Text(i) +
                                                         "', but what `buttons` tells");
                         lit.things.emplace_back(bar);
                     }
                     words.Count() > 0 ? darkness->Darken(lit) : darkness->Lighten();
                 });
    commands.AddState([](Engine::Json& state) {
        const Park& park = Park::Instance();
        state["section"] = park.Section().name;
        state["stages"] = park.Stages();
        if (const auto* pages = Engine::World::Current().FindOfType<ScrollerController>())
            state["page"] = pages->Pages()[pages->Current()]->Object().Name();
    });
}

}  // namespace Game

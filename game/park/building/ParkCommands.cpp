#include "game/park/building/ParkCommands.h"

#include "engine/data/ReadData.h"
#include "engine/drive/Drive.h"
#include "engine/scene/World.h"
#include "engine/storage/AssetCatalog.h"
#include "engine/ui/Spotlight.h"
#include "game/park/Park.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/park/review/RateUs.h"
#include "protocol/Messages.h"
#include "protocol/reward.pb.h"

namespace Game {

void AddParkCommands(Engine::Drive& drive) {
    drive.Add("autobuild [STAGES]", "builds in the open build menu as long as something can be paid",
              [&drive](const Engine::Drive::Words& words) {
                  const auto most = static_cast<int>(words.NumberOr(0, 1000));
                  int built = 0;
                  while (built < most && !Park::Instance().IsSectionCompleted()) {
                      const Engine::Json pressed = Engine::ParseJson(drive.Run("press BuildButton"));
                      if (pressed.contains("error")) break;
                      ++built;
                  }
                  return Engine::Json{{"built", built}};
              });
    drive.Add("prize JSON", R"(shows an award without giving it: {"type":"AWARD_CHEST","chest_data":{...}})",
              [](const Engine::Drive::Words& words) {
                  protos::PlayerAward prize;
                  if (const auto read = Protocol::FromJson(words.Rest(0), prize); !read)
                      throw std::invalid_argument(Engine::Describe(read.error()));
                  const RewardsPopup* dialog =
                      prize.has_chest_data()
                          ? RewardsPopup::ShowChestReward(prize.chest_data())
                          : RewardsPopup::ShowRewards({{prize.type(), static_cast<int>(prize.quantity())}});
                  return Engine::Json{{"opened", dialog != nullptr}};
              });
    drive.Add("review", "asks for a review after the next level", [](const Engine::Drive::Words&) {
        RateUs::Instance().ForceRateUsAfterNextLevel();
        return Engine::Json{{"ok", true}};
    });
    drive.Add("missing SECTION SECONDS [BYTES]",
              "lets a section come over a slow network: FirstPark/Section1",
              [](const Engine::Drive::Words& words) {
                  Engine::AssetCatalog& catalog = Engine::AssetCatalog::Current();
                  catalog.downloadSeconds = static_cast<float>(words.Number(1));
                  catalog.DeclareMissing(words.Text(0),
                                         static_cast<std::int64_t>(words.NumberOr(2, 4 * 1024 * 1024)));
                  return Engine::Json{{"ok", true}};
              });
    drive.Add("darken [BAR...]", "makes home dark but for some of its bars and buttons, or light again",
              [](const Engine::Drive::Words& words) {
                  Engine::World& world = Engine::World::Current();
                  const Engine::SceneObject* home = world.Find("/Interface/Darkness");
                  if (!home) throw std::invalid_argument("home isn't there");
                  auto& darkness = *home->Get<Engine::Spotlight>();
                  Engine::Lit lit;
                  for (std::size_t i = 0; i < words.Count(); ++i) {
                      Engine::SceneObject* bar = world.Find(words.Text(i));
                      if (!bar) throw std::invalid_argument("there is no '" + words.Text(i) + "'");
                      lit.things.emplace_back(bar);
                  }
                  words.Count() > 0 ? darkness.Darken(lit) : darkness.Lighten();
                  return Engine::Json{{"ok", true}};
              });
    drive.AddState([](Engine::Json& state) {
        const Park& park = Park::Instance();
        state["section"] = park.Section().name;
        state["stages"] = park.Stages();
    });
}

}  // namespace Game

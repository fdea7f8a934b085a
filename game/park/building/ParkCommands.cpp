#include "game/park/building/ParkCommands.h"

#include "engine/data/ReadData.h"
#include "engine/drive/Drive.h"
#include "game/park/Park.h"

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
    drive.AddState([](Engine::Json& state) {
        const Park& park = Park::Instance();
        state["section"] = park.Section().name;
        state["stages"] = park.Stages();
    });
}

}  // namespace Game

#include "engine/scene/Templates.h"
#include "game/park/ParkComponents.h"
#include "game/park/news/AttackedInSessionScript.h"
#include "game/park/news/News.h"
#include "game/park/news/NewsFeedPopup.h"
#include "game/park/news/VisitorReception.h"

namespace Game {

void RegisterNewsComponents(Engine::ComponentTypes& types) {
    types.AddAll<AttackedInSessionScript, News, NewsFeedPopup, NewsFeedPopupElement, PopBalloonNotification,
                 VisitorReception>();
}

}  // namespace Game

/*
 * Shows the visits that Visitors has queued, one for each Show: a raid in the balloon, anything
 * else in a popup. A raid is timed by AwaitReader, which runs beside the balloon; an attack is
 * awaited in ShowAttack, which then brings the section and the shields up to date. Either marks
 * its visit as seen only at the end, so one that is cut off stays queued.
 */
#include "game/park/news/VisitorReception.h"

#include "engine/async/Waits.h"
#include "engine/core/Clock.h"
#include "engine/frame/AppState.h"
#include "game/park/news/AttackedInSessionScript.h"
#include "game/park/news/Visitors.h"
#include "game/scenes/BaseScene.h"
#include "game/scenes/Transition.h"
#include "game/server/GameInitializer.h"
#include "game/server/Referee.h"

namespace Game {

void VisitorReception::FirstFrame() {
    // The server lets nobody come before it has heard what the player has. A lost connection doesn't always
    // take home along.
    Referee::Instance().TellBalances();
    GameInitializer::Instance().started.Subscribe(Engine::Handle(*this),
                                                  [](const auto&) { Referee::Instance().TellBalances(); });
}

bool VisitorReception::IsDue() const {
    // They wait for the player to look.
    return Engine::AppState::Current().HasFocus() && Visitors::Instance().Next();
}

bool VisitorReception::LetsPlayerGoOn() const {
    const Visit* visit = Visitors::Instance().Next();
    return visit && visit->action.type == NewsFeedActionType::RAID;
}

Engine::Routine VisitorReception::Show() {
    const Visit* const next = Visitors::Instance().Next();
    if (!next) co_return;
    // A copy, as Next points into the queue, whose entries may move or go while this routine
    // waits.
    const Visit visit = *next;
    const bool isRaid = visit.action.type == NewsFeedActionType::RAID;
    if (isRaid) Start(AwaitReader(visit));
    Engine::Routine show =
        isRaid ? balloon->Tell(visit.action, coins->Position()) : ShowWithout(hidden, ShowAttack(visit));
    co_await show;
}

Engine::Routine VisitorReception::AwaitReader(Visit raid) {
    do {
        co_await Engine::NextFrame();
        const bool isInSight = balloon->Object().IsActive() && !Transition::IsUnderWay() &&
                               BaseScene::CurrentScene->Popups().NoPopupsThatRequireBlockingPanelOpen();
        // The count is static and outlasts this routine: 0.6 seconds in sight now leave 0.4 for
        // the next showing.
        if (isInSight) unread -= Engine::Clock::Current().DeltaSeconds();
    } while (unread > 0 && balloon->Object().IsActiveSelf());
    // The balloon went too early. The raid stays queued, and the rest of its second is kept.
    if (unread > 0) co_return;
    unread = 1;
    Visitors::Instance().MarkAsSeen(raid);
}

Engine::Routine VisitorReception::ShowAttack(Visit attack) {
    const Engine::Handle<AttackedInSessionScript> banner =
        BaseScene::CurrentScene->OpenPopup<AttackedInSessionScript>(
            "park/Attacked",
            [&](AttackedInSessionScript& popup) { popup.TriggerAttackedSequence(attack, *section); });
    // Without a popup nobody has seen it, so it isn't marked.
    if (!banner) co_return;
    co_await Popup::UntilClosed(banner);
    Visitors::Instance().MarkAsSeen(attack);
    section->View().LookAtAll();
    section->Show();
    shields->Refresh();
}

}  // namespace Game

#include "game/park/news/NewsFeedPopup.h"

#include <algorithm>

#include "game/park/news/NewsSource.h"
#include "game/server/AskUntil.h"
#include "game/ui/NumberText.h"

namespace Game {

void NewsFeedPopup::FirstFrame() {
    if (untold.empty()) {
        Start(AskUntil([this] { return !waiting->IsActiveSelf(); }, [this] { return Ask(); }));
        return;
    }
    title->SetText("while_you_were_away");
    Show(untold);
    std::int64_t lost = 0;
    for (const NewsFeedAction& action : untold) lost += action.raidedCoins;
    losses->SetActive(lost > 0);
    lostCoins->SetText(NumberText(lost));
}

Engine::Task<> NewsFeedPopup::Ask() {
    const Engine::Handle<NewsFeedPopup> self(*this);
    const Engine::Result<std::vector<NewsFeedAction>> told = co_await NewsSource::Instance().GetNews();
    if (!self) co_return;
    // Without an answer there is still what this device remembers.
    const std::vector<NewsFeedAction> news = told ? *told : NewsFeed::Instance().Latest();
    if (told || !news.empty()) Show(news);
}

void NewsFeedPopup::Show(const std::vector<NewsFeedAction>& news) {
    waiting->SetActive(false);
    noNews->SetActive(news.empty());
    list->Object().SetActive(!news.empty());
    for (const NewsFeedAction& action : news) newsFeedElementPrefab.Make(gridRoot.Get()).Set(action);
    list->SetHeight(std::min(list->Size().y, Engine::UiRect::Of(*gridRoot)->Size().y));
}

}  // namespace Game

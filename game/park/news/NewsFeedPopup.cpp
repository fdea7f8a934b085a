#include "game/park/news/NewsFeedPopup.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "game/park/news/NewsSource.h"
#include "game/ui/NumberText.h"

namespace Game {

void NewsFeedPopup::FirstFrame() {
    const std::vector<NewsFeedAction>& untold = NewsFeed::Instance().untold;
    losses->SetActive(false);
    if (untold.empty()) {
        Start(ShowAll());
        return;
    }
    title->SetText("while_you_were_away");
    AddElements(untold);
    std::int64_t lost = 0;
    for (const NewsFeedAction& action : untold) lost += action.raidedCoins;
    losses->SetActive(lost > 0);
    lostCoins->SetText(NumberText(lost));
}

Engine::Routine NewsFeedPopup::ShowAll() {
    const auto asking = NewsSource::Instance().GetNews();
    const Engine::Result<std::vector<NewsFeedAction>> news = co_await asking;
    noNews->SetActive(!news || news->empty());
    if (news) AddElements(*news);
}

void NewsFeedPopup::AddElements(const std::vector<NewsFeedAction>& news) {
    for (const NewsFeedAction& action : news) newsFeedElementPrefab.Make(gridRoot.Get()).Set(action);
    list->SetHeight(std::min(list->Size().y, Engine::UiRect::Of(*gridRoot)->Size().y));
}

}  // namespace Game

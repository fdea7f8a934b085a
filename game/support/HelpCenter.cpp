/*
 * Shows the help in one window whose content follows from the last entry of way, a stack of
 * visited places. Topics, questions and links to articles push a place, typing changes the search
 * of the current one, and Back takes a step away; Show then draws the result. Begin has to run
 * before any of these, since it loads the library in the selected language and lays the beginning
 * at the bottom of the stack. Topic buttons are made once in Begin, question buttons at each Show.
 */
#include "game/support/HelpCenter.h"

#include <algorithm>

#include "engine/storage/Content.h"
#include "localization/Localization.h"
#include "localization/Localizer.h"

namespace Rivoze::Support {

using Vuderaz::Localization::Localization;
using Vuderaz::Localization::Localizer;
using VUV::Liveops::DynamicRenderer::HtmlParser::HtmlLinkClickedEventArgs;

namespace {

void Clear(Engine::SceneObject& list) {
    for (const auto& old : list.Children()) {
        // Switched off first, so that an old row is out of sight even if its destruction takes
        // effect later.
        old->SetActive(false);
        old->Destroy();
    }
}

}  // namespace

void HelpCenter::WhenCreated() {
    search->onValueChanged.Subscribe([this](const std::string& text) {
        way.back().search = text;
        Show();
    });
    page->Page().events.linkClicked.Subscribe([this](HtmlLinkClickedEventArgs& link) { FollowLink(link); });
}

void HelpCenter::Open() { Begin({}); }

void HelpCenter::OpenSection(std::int64_t id) { Begin({.topic = id}); }

void HelpCenter::OpenArticle(std::int64_t id) { Begin({.article = id}); }

void HelpCenter::Begin(Place first) {
    library = HelpLibrary(Localization::Instance().GetSelectedLanguageId());
    way = {{}};
    Object().SetActive(true);
    ShowTopics();
    // A known place is pushed above the beginning, so Back from an article opened directly leads
    // to the beginning and not out. An unknown id leaves the beginning alone on the stack.
    const bool isKnown = library.FindTopic(first.topic) || library.Find(first.article);
    isKnown ? GoTo(std::move(first)) : Show();
}

void HelpCenter::GoTo(Place place) {
    way.push_back(std::move(place));
    Show();
}

void HelpCenter::Back() {
    // A search is undone before its place is left. With the beginning and a topic searched for
    // "coin" on the stack, the first call clears the text, the second returns to the beginning,
    // and the third empties the stack and closes the window.
    const bool isSearching = !way.back().search.empty();
    isSearching ? way.back().search.clear() : way.pop_back();
    way.empty() ? Close() : Show();
}

void HelpCenter::Show() {
    const Place& place = way.back();
    const Answer* answer = library.Find(place.article);
    // Questions and links set only the article id, so the topic for the heading has to be found
    // through the answer.
    const Topic* topic = answer ? library.TopicOf(*answer) : library.FindTopic(place.topic);
    const bool isSearching = !place.search.empty();

    title->SetText(Localizer::Localize(topic ? topic->name : "help"));
    badge->SetActive(!topic);
    backButton->SetActive(topic != nullptr);
    // Should SetText raise onValueChanged, the handler calls Show once more, which finds both
    // texts equal and stops there.
    if (search->Text() != place.search) search->SetText(place.search);
    search->Object().SetActive(!answer);
    topics->SetActive(!topic && !isSearching);
    paper->SetActive(answer != nullptr);

    std::vector<const Answer*> listed;
    if (isSearching) {
        // This looks through the whole library, even when the search was typed within a topic.
        listed = library.Search(place.search);
    } else if (topic && !answer) {
        for (const Answer& one : topic->articles) listed.push_back(&one);
    }
    ShowQuestions(listed);
    nothingFound->SetActive(isSearching && listed.empty());
    if (answer) {
        const auto styles =
            Engine::Content::Current().Find(std::string(HelpLibrary::folder) + "/help.css", {""});
        page->SetHtml(answer->html, styles ? styles->parent_path() : std::filesystem::path());
    }
    scroll->SetNormalizedPosition({0, 1});
}

void HelpCenter::ShowTopics() {
    Clear(*topics);
    for (const Topic& topic : library.Topics()) {
        const HelpRow& row = topicButton.Make(topics.Get());
        row.Object().SetName(topic.name);
        row.label->SetText(Localizer::Localize(topic.name));
        row.picture->SetSprite(topic.picture);
        // The id is captured and not the topic's address, because Begin replaces the library these
        // topics lie in.
        row.button->onClick.AddListener([this, id = topic.id] { GoTo({.topic = id}); });
    }
}

void HelpCenter::ShowQuestions(const std::vector<const Answer*>& answers) {
    Clear(*questions);
    questions->SetActive(!answers.empty());
    for (const Answer* answer : answers) {
        const HelpRow& row = questionButton.Make(questions.Get());
        row.Object().SetName(answer->page);
        row.label->SetText(answer->title);
        row.button->onClick.AddListener([this, id = answer->id] { GoTo({.article = id}); });
    }
}

// The answers know each other by name. Other addresses are for the browser.
void HelpCenter::FollowLink(HtmlLinkClickedEventArgs& link) {
    constexpr std::string_view own = "help://";
    if (!link.link.starts_with(own)) return;
    link.handled = true;
    const std::string name = link.link.substr(own.size());
    // "write" is reserved for the ticket form, so no link can reach a page of that name. An
    // unknown name counts as handled too, but leads nowhere.
    if (name == "write") return Write();
    if (const Answer* answer = library.FindPage(name)) GoTo({.article = answer->id});
}

}  // namespace Rivoze::Support

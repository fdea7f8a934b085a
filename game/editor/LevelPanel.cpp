/*
 * Shows the open level's settings in fields, steppers and choices, and hands what is edited there
 * to EditorSession. Data goes in a circle: a widget's signal calls Open, Resize or Change on the
 * session, and the session's changed signal runs Refresh, which reads the level into the widgets
 * again. The panel keeps no copy of the level. Places in a list of choices are cast to enum values
 * and back, so offers must stand in the order of their enum.
 */
#include "game/editor/LevelPanel.h"

#include <algorithm>

#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"
#include "game/level/boosters/BoosterInfo.h"

namespace Rivoze::Source::Match3 {
namespace {

// Colors are offered from value 0 up to, but without, RandomCandy, so a color that is to be
// offered needs a value below it.
constexpr int colorCount = static_cast<int>(CandyColor::RandomCandy);

}  // namespace

void LevelPanel::FirstFrame() {
    // Offers come before Refresh, which puts marks on them.
    OfferAll();
    Listen();
    Refresh();
}

void LevelPanel::OfferAll() {
    limitTypes->Show({{"Moves", {}, "Moves"}, {"Seconds", {}, "Seconds"}});
    difficulties->Show({{"Easy", {}, "Easy"},
                        {"Medium", {}, "Medium"},
                        {"Hard", {}, "Hard"},
                        {"VeryHard", {}, "Very hard"}});
    std::vector<Choices::Offer> offers;
    for (int color = 0; color < colorCount; ++color) {
        // One name serves both strings: Red gives the offer "WithRed" and the picture
        // "pieces/RedCandy".
        const std::string kind(Engine::NameOf(static_cast<CandyColor>(color)));
        offers.push_back({"With" + kind, "pieces/" + kind + "Candy", ""});
    }
    colors->Show(offers);
    offers.clear();
    for (int booster = 0; booster < countOf<BoosterType>; ++booster) {
        const std::string kind(Engine::NameOf(static_cast<BoosterType>(booster)));
        offers.push_back(
            {"With" + kind, BoosterInfo::Of(static_cast<BoosterType>(booster)).Goods().picture, ""});
    }
    boosters->Show(offers);
}

void LevelPanel::Listen() {
    EditorSession& session = EditorSession::Instance();
    const Engine::Handle<LevelPanel> self(this);
    session.changed.Subscribe(self, [this] { Refresh(); });
    name->onEndEdit.Subscribe(self, [&, this](const std::string& typed) {
        // Leaving the field with the name unchanged doesn't open the level again. Refresh follows
        // in both cases, so the field ends up with the name the session holds.
        if (typed != session.level.Name()) session.Open(typed);
        Refresh();
    });
    // Resize wants both sides, so the other one is read from the level at that moment: 7 typed for
    // a board of 9 by 9 asks for 7 by 9.
    width->changed.Subscribe(self, [&](int columns) { session.Resize(columns, session.level.Get().height); });
    height->changed.Subscribe(self, [&](int rows) { session.Resize(session.level.Get().width, rows); });
    limit->changed.Subscribe(
        self, [&](int amount) { session.Change([&](Level& level) { level.limit = amount; }); });
    limitTypes->pressed.Subscribe(self, [&](int type) {
        session.Change([&](Level& level) { level.limitType = static_cast<LimitType>(type); });
    });
    difficulties->pressed.Subscribe(self, [&](int difficulty) {
        session.Change(
            [&](Level& level) { level.levelDifficulty = static_cast<LevelDifficulty>(difficulty); });
    });
    colors->pressed.Subscribe(self, [&](int at) {
        const auto color = static_cast<CandyColor>(at);
        session.Change([&](Level& level) {
            // This goes first because the optional list is dereferenced right below.
            level.AvailableColors();
            // A press toggles: erase returns 0 if the color wasn't listed, and then it is added.
            // Red pressed on {Red, Green} leaves {Green}; pressed again it gives {Green, Red}.
            if (std::erase(*level.availableColors, color) == 0) level.availableColors->push_back(color);
        });
    });
    boosters->pressed.Subscribe(self, [&](int at) {
        const auto booster = static_cast<BoosterType>(at);
        session.Change([&](Level& level) {
            level.AvailableBoosters();
            bool& isAllowed = (*level.availableBoosters)[booster];
            isAllowed = !isAllowed;
        });
    });
}

void LevelPanel::Refresh() {
    const EditorSession& session = EditorSession::Instance();
    const Level& level = session.level.Get();
    name->SetText(session.level.Name());
    width->Show(level.width);
    height->Show(level.height);
    limit->Show(level.limit);
    record->SetText(
        Engine::Format("{0} moves on record", level.recordedSwaps ? level.recordedSwaps->size() : 0));
    limitTypes->Mark(static_cast<int>(level.limitType));
    difficulties->Mark(static_cast<int>(level.levelDifficulty));
    using enum CandyColor;
    // Levels that list none have these, and all boosters.
    auto listed = level.availableColors.value_or(std::vector<CandyColor>());
    if (listed.empty()) listed = {Red, Green, Blue, Yellow};
    colors->Mark([&](int at) { return std::ranges::count(listed, static_cast<CandyColor>(at)) > 0; });
    const bool hasAll = !level.availableBoosters || level.availableBoosters->Empty();
    boosters->Mark([&](int at) {
        // The map is looked into only if it has entries. A booster is then marked if it is found
        // with true; one that is absent or false stays unmarked.
        const bool* allowed = hasAll ? nullptr : level.availableBoosters->Find(static_cast<BoosterType>(at));
        return hasAll || (allowed && *allowed);
    });
}

}  // namespace Rivoze::Source::Match3

#include "game/cheats/CheatsMenu.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/drive/Commands.h"
#include "game/ui/GenericToast.h"

namespace Game {
namespace {

bool Holds(const std::string& text, const std::string& wanted) {
    return Engine::ToLower(text).find(wanted) != std::string::npos;
}

// Those that match, and the values that they take.
CheatGroup Matching(const CheatGroup& group, const std::string& wanted) {
    if (Holds(group.name, wanted)) return group;
    const auto matches = [&](const CheatOption& option) {
        return Holds(option.title, wanted) || Holds(option.does, wanted);
    };
    CheatGroup found{group.name, {}};
    for (const CheatOption& option : group.options) {
        const bool isTaken = std::ranges::any_of(group.options, [&](const CheatOption& other) {
            return matches(other) && other.does.find('{' + option.title + '}') != std::string::npos;
        });
        if (matches(option) || isTaken) found.options.push_back(option);
    }
    return found;
}

}  // namespace

void CheatsMenu::Toggle() {
    if (CheatsMenu* const open = Engine::World::Current().FindOfType<CheatsMenu>()) return open->Close();
    Engine::Template<CheatsMenu>("cheats/Menu").Make().Object().KeepAcrossScenes();
}

void CheatsMenu::WhenCreated() {
    const Engine::Handle<CheatsMenu> self(this);
    pages = AllCheats();
    std::vector<Choices::Offer> offers;
    for (const CheatPage& one : pages) offers.push_back({one.name, {}, one.name});
    tabs->Show(std::move(offers));
    tabs->pressed.Subscribe(self, [this](int tab) {
        search->SetText("");
        ShowPage(tab);
    });
    groups->pressed.Subscribe(self, [this](int group) { ScrollToGroup(group); });
    search->onValueChanged.Subscribe(self,
                                     [this](const std::string& wanted) { Find(Engine::ToLower(wanted)); });
    search->onEndEdit.Subscribe(self, [this](const std::string& typed) {
        const Engine::Words words(typed);
        if (words.Count() > 0 && Engine::Commands::Current().All().contains(words.Text(0))) Do(typed);
    });
    ShowPage(0);
}

// --- What is shown

void CheatsMenu::Clear() {
    std::vector<Engine::Handle<Engine::SceneObject>> old;
    for (const auto& row : rows->Children()) old.emplace_back(*row);
    for (const auto& row : old) {
        row->SetActive(false);
        row->Destroy();
    }
    headings.clear();
    list->SetVerticalPosition(1);
}

void CheatsMenu::ShowPage(int newPage) {
    page = newPage;
    tabs->Mark(page);
    Clear();
    std::vector<Choices::Offer> names;
    for (const CheatGroup& group : pages[page].groups) {
        names.push_back({group.name, {}, group.name});
        AddGroup(group);
    }
    groups->Show(std::move(names));
    groups->Mark(0);
}

void CheatsMenu::Find(const std::string& wanted) {
    if (wanted.empty()) return ShowPage(page);
    Clear();
    tabs->Mark(-1);
    std::vector<Choices::Offer> names;
    for (const CheatPage& one : pages) {
        for (const CheatGroup& group : one.groups) {
            const CheatGroup found = Matching(group, wanted);
            if (found.options.empty()) continue;
            names.push_back({group.name, {}, group.name});
            AddGroup(found);
        }
    }
    AddCommands(wanted);
    if (headings.size() > names.size()) names.push_back({"Commands", {}, "Commands"});
    groups->Show(std::move(names));
    groups->Mark(0);
}

CheatRow& CheatsMenu::Add(const Engine::Template<CheatRow>& row, const std::string& name,
                          Engine::SceneObject* parent) {
    CheatRow& made = row.Make(parent ? parent : rows.Get());
    made.Object().SetName(name);
    made.label->SetText(name);
    return made;
}

void CheatsMenu::AddGroup(const CheatGroup& group) {
    headings.emplace_back(Add(heading, group.name));
    Engine::SceneObject* grid = nullptr;
    for (const CheatOption& option : group.options) {
        if (option.IsValue()) {
            AddValue(group.name, option);
            grid = nullptr;
            continue;
        }
        if (!grid) grid = &buttons.Make(rows.Get()).Object();
        AddButton(*grid, group.name, option);
    }
}

void CheatsMenu::AddButton(Engine::SceneObject& grid, const std::string& group, const CheatOption& option) {
    const Engine::Template<CheatRow> colored(button.Name() + option.color);
    const CheatRow& row = Add(colored, option.title, &grid);
    row.button->onClick.AddListener(Engine::Handle<CheatsMenu>(this), [this, group, option] {
        Do(Complete(group, option.does), option.leaves);
    });
}

void CheatsMenu::AddValue(const std::string& group, const CheatOption& option) {
    const Engine::Handle<CheatsMenu> self(this);
    const std::string key = group + '/' + option.title;
    if (option.isSwitch) {
        const CheatRow& row = Add(toggle, option.title);
        const Engine::Handle<Engine::Toggle> shown = row.toggle;
        ShowSwitch(shown, option.does);
        shown->onChange.AddListener(
            self, [this, shown, does = option.does] { Do(does + (shown->IsOn() ? " on" : " off")); });
    } else if (option.number) {
        const std::string& value = values.try_emplace(key, std::to_string(*option.number)).first->second;
        const CheatRow& row = Add(number, option.title);
        row.number->Show(std::stoi(value));
        row.number->changed.Subscribe(self,
                                      [this, key](int chosen) { values[key] = std::to_string(chosen); });
    } else {
        const std::string& value = values.try_emplace(key, *option.text).first->second;
        const CheatRow& row = Add(text, option.title);
        row.text->SetText(value);
        row.text->onValueChanged.Subscribe(self,
                                           [this, key](const std::string& typed) { values[key] = typed; });
    }
}

// The drive tool's, with what they are for. One that needs words is written into the field.
void CheatsMenu::AddCommands(const std::string& wanted) {
    const std::string name = wanted.substr(0, wanted.find(' '));
    bool isFirst = true;
    for (const auto& [key, entry] : Engine::Commands::Current().All()) {
        const bool isMeant = key == name || Holds(entry.usage + ' ' + entry.purpose, wanted);
        if (!isMeant) continue;
        if (std::exchange(isFirst, false)) headings.emplace_back(Add(heading, "Commands"));
        const CheatRow& row = Add(command, key);
        row.label->SetText(entry.usage);
        row.second->SetText(entry.purpose);
        const bool needsWords = entry.usage.find(' ') != std::string::npos;
        row.button->onClick.AddListener(Engine::Handle<CheatsMenu>(this), [this, key = key, needsWords] {
            if (!needsWords) return Do(key);
            search->SetText(key + ' ');
            search->Activate();
        });
    }
}

void CheatsMenu::ScrollToGroup(int group) {
    groups->Mark(group);
    const float hidden = list->HiddenSize().y;
    if (hidden <= 0) return;
    const auto row = Engine::UiRect::Of(headings[group]->Object())->WorldCorners();
    const auto view = list->View().WorldCorners();
    const float way = (row[1].y - view[1].y) / (view[1].y - view[0].y) * list->View().Size().y;
    constexpr float seconds = 0.25f;
    list->ScrollTo({0, Engine::Clamp01(list->NormalizedPosition().y + way / hidden)}, seconds);
}

// --- What is done

std::string CheatsMenu::Complete(const std::string& group, std::string command) const {
    for (const auto& [key, value] : values) {
        if (!key.starts_with(group + '/')) continue;
        const std::string place = '{' + key.substr(group.size() + 1) + '}';
        for (std::size_t at = 0; (at = command.find(place, at)) != std::string::npos; at += value.size())
            command.replace(at, place.size(), value);
    }
    return command;
}

void CheatsMenu::Do(std::string command, bool leaves) {
    const Engine::Handle<CheatsMenu> self(this);
    if (leaves) Close();
    Run(self, std::move(command));
}

Engine::Task<> CheatsMenu::Run(Engine::Handle<CheatsMenu> self, std::string command) {
    // Before it begins, what closes the page has gone.
    co_await Engine::FrameOver();
    const Engine::Json told = co_await Engine::Commands::Current().Run(command);
    const bool isFault = told.contains("error");
    const std::string text = isFault ? told["error"].get<std::string>() : Engine::WriteJson(told);
    if (self) {
        self->answer->SetText(command + "\n" + text);
        self->answer->SetColor(isFault ? Engine::Color{1, 0.62f, 0.55f, 1} : Engine::Color{1, 1, 1, 1});
    } else if (isFault) {
        GenericToast::Show(text);
    }
}

Engine::Task<> CheatsMenu::ShowSwitch(Engine::Handle<Engine::Toggle> toggle, std::string command) {
    const Engine::Json told = co_await Engine::Commands::Current().Run(command);
    if (toggle) toggle->Show(told.value("on", false));
}

}  // namespace Game

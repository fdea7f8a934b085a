#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/async/Task.h"
#include "engine/scene/Singleton.h"
#include "engine/ui/ScrollView.h"
#include "game/cheats/CheatOptions.h"
#include "game/cheats/CheatRow.h"
#include "game/editor/Choices.h"

namespace Game {

// The developers' page: all that can be changed in the game or asked of it, in groups, over whatever is being
// played. Typing finds options by any of their words, and commands as well; Return carries out what was
// typed.
class CheatsMenu : public Engine::Component {
public:
    static auto Fields() {
        using Self = CheatsMenu;
        return Engine::Members<&Self::search, &Self::tabs, &Self::groups, &Self::list, &Self::rows,
                               &Self::answer, &Self::heading, &Self::buttons, &Self::button, &Self::number,
                               &Self::toggle, &Self::text, &Self::command>();
    }
    static auto Operations() { return Engine::Members<&CheatsMenu::Close>(); }

    // Or closes the one that is open.
    static void Toggle();
    void Close() { Object().Destroy(); }

    void WhenCreated() override;

private:
    using Choices = Rivoze::Source::Match3::Choices;

    void ShowPage(int page);
    void Find(const std::string& wanted);
    void Clear();
    void AddGroup(const CheatGroup& group);
    void AddValue(const std::string& group, const CheatOption& option);
    void AddButton(Engine::SceneObject& grid, const std::string& group, const CheatOption& option);
    void AddCommands(const std::string& wanted);
    CheatRow& Add(const Engine::Template<CheatRow>& row, const std::string& name,
                  Engine::SceneObject* parent = nullptr);
    void ScrollToGroup(int group);

    // With what stands in the values of its group.
    std::string Complete(const std::string& group, std::string command) const;
    void Do(std::string command, bool leaves = false);
    static Engine::Task<> Run(Engine::Handle<CheatsMenu> self, std::string command);
    static Engine::Task<> ShowSwitch(Engine::Handle<Engine::Toggle> toggle, std::string command);

    Engine::Handle<Engine::InputField> search;
    Engine::Handle<Choices> tabs, groups;
    Engine::Handle<Engine::ScrollView> list;
    Engine::Handle<Engine::SceneObject> rows;
    Engine::Handle<Engine::Label> answer;
    Engine::Template<CheatRow> heading, button, number, toggle, text, command;
    Engine::Template<Engine::Component> buttons;

    std::vector<CheatPage> pages;
    int page = 0;
    std::vector<Engine::Handle<CheatRow>> headings;
    // As they were last chosen: "Bins/Amount".
    std::map<std::string, std::string> values;
};

}  // namespace Game

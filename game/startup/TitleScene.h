#pragma once

#include <string>
#include <vector>

#include "game/scenes/BaseScene.h"

namespace Game {

class LoadingView;

// Where each run begins. It leads home as soon as everything is loaded.
class TitleScene : public BaseScene {
public:
    static auto Fields() {
        return BaseScene::Fields() +
               Engine::Members<&TitleScene::loadingView, &TitleScene::assetsToBeDownloadedOnInit>();
    }

    void FirstFrame() override;

private:
    void OnLoadingCompleted();

    Engine::Handle<LoadingView> loadingView;
    // By their keys in the catalog: fetched behind the title.
    std::vector<std::string> assetsToBeDownloadedOnInit;
};

}  // namespace Game

#pragma once

#include "engine/scene/Component.h"
#include "liveops/sdk/downloads/DownloadHelper.h"
#include "liveops/sdk/downloads/DownloadRequest.h"

namespace VUV::Liveops::Network {

// Tells whoever wanted a file how far it is.
class DownloadProgress final : public Engine::Component {
public:
    void StartListening(Download download, DownloadRequest request);
    // The last that is heard of this file.
    void Finish(const Engine::WebAnswer& answer);

private:
    Engine::Routine Report(Download download);

    DownloadRequest request;
};

}  // namespace VUV::Liveops::Network

#pragma once

#include "liveops/sdk/core/ILiveopsModule.h"
#include "liveops/sdk/core/LiveopsContext.h"

namespace VUV::Liveops::ContentSlot {

struct ContentSlotOptions {
    std::string apiUrl;
};

// Knows where the service of content slots is. That has nothing to ask for yet.
class ContentSlotModule final : public ILiveopsModule {
public:
    ContentSlotModule(const LiveopsContextPtr& context, const ContentSlotOptions& options)
        : logger(context->Logger(ModuleName())),
          service(context->At(options.apiUrl)) {}

    std::string_view ModuleName() const override { return "Content Slot"; }
    void Initialize() override { logger.LogInfo("module stage: {0}", "Initialized"); }

private:
    const LiveopsLogger logger;
    const LiveopsService service;
};

}  // namespace VUV::Liveops::ContentSlot

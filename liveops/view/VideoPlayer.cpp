/*
 * Shows the pictures of a VideoReader one after the other as a sprite on the object's Image. The
 * reader is handed over or opened from a web answer, and EveryFrame asks it for the next picture
 * when the present one has stood long enough. Show replaces the sprite, and Drop also removes it
 * at the end.
 */
#include "liveops/view/VideoPlayer.h"

#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/draw/Sprites.h"
#include "engine/ui/Image.h"
#include "engine/web/Web.h"

namespace VUV::Liveops::DynamicRenderer {

void VideoPlayer::Play(const std::string& url) {
    Engine::WebRequest request;
    request.url = url;
    Engine::Web::Current().Send(std::move(request), Engine::Handle(this),
                                [this](const Engine::WebAnswer& answer) {
                                    auto come = answer.IsSuccess() ? VideoReader::Open(answer.data) : nullptr;
                                    if (!come) return Engine::LogWarning("A video can't be shown");
                                    Play(std::move(come));
                                });
}

void VideoPlayer::Play(std::unique_ptr<VideoReader> newVideo) {
    video = std::move(newVideo);
    shown = 0;
    Show(video->Next());
}

void VideoPlayer::EveryFrame() {
    if (!video) return;
    shown += Engine::Clock::Current().DeltaSeconds();
    // At 25 pictures a second each stands for 0.04 seconds, which is the third frame at 60 frames
    // a second.
    if (shown < video->SecondsAPicture()) return;
    // After a slow frame it goes on with the next picture.
    shown = 0;
    Show(video->Next());
}

void VideoPlayer::Show(Engine::Picture newPicture) {
    // The old sprite goes first, since the new one takes the same name.
    Drop();
    const Engine::Name name = "video " + std::to_string(Object().InstanceNumber());
    // When the sprite is refused the name stays empty, and Drop has nothing to remove.
    if (!Engine::Sprites::Current().Add(name, std::move(newPicture))) return;
    picture = name;
    if (auto* const image = Get<Engine::Image>()) {
        image->SetSprite(picture);
        image->SetColor({});
    }
}

void VideoPlayer::Drop() {
    if (!picture.Empty() && Engine::Sprites::Exists()) Engine::Sprites::Current().Remove(picture);
    picture = {};
}

}  // namespace VUV::Liveops::DynamicRenderer

/*
 * Gathers notifications that share a group into one desktop notice and keeps that notice in step
 * with them. Show and Clear change the map of notices, and Write then composes the whole text
 * anew, hands it to the desktop and keeps the number that comes back. Refresh needs calling again
 * and again: it drops notices that the desktop reports as gone, raises touched for those the
 * player touched, and rewrites texts that have changed since.
 */
#include "platform/notifications/DisplayedNotifications.h"

#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/storage/Content.h"

namespace Vuderaz::Platform {
namespace {

// "Gifts (3)"
std::string TitleOf(const Notification& notification) {
    return notification.title +
           (notification.number > 0 ? Engine::Format(" ({0})", notification.number) : std::string());
}

// "14:05 0:42 Come and play"
std::string TextOf(const Notification& notification) {
    const Engine::Clock& clock = Engine::Clock::Current();
    std::string text;
    if (notification.customTimestamp)
        text += Engine::FormatDate(clock.ToLocal(*notification.customTimestamp), "HH:mm ");
    if (notification.usesStopwatch && notification.fireTime) {
        const auto passed =
            std::chrono::floor<std::chrono::seconds>(clock.UtcNow() - clock.ToUtc(*notification.fireTime));
        // A fire time still ahead gives a negative count, held at 0. After 125 seconds the parts
        // are 2, 0 and 5, so "2:05"; minutes run on past 59, as there are no hours.
        const auto seconds = std::max<std::int64_t>(0, passed.count());
        text += Engine::Format("{0}:{1}{2} ", seconds / 60, seconds % 60 / 10, seconds % 10);
    }
    return text + notification.description;
}

// Names of pictures are those of files that ship with the game.
std::string PictureOf(const Notification& notification) {
    const auto file = Engine::Content::Current().Find(notification.additionalIconId, {".png"});
    return file ? std::filesystem::absolute(*file).string() : "";
}

// With GroupAlertAll neither comparison holds, so both summary and children may sound. Otherwise
// the summary is quiet when the children alert, and the children when the summary does.
bool IsQuiet(const Notification& notification) {
    using enum GroupAlertBehaviours;
    if (notification.group.empty()) return false;
    return notification.groupAlertBehaviour ==
           (notification.isGroupSummary ? GroupAlertChildren : GroupAlertSummary);
}

}  // namespace

DesktopNotices::Notice DisplayedNotifications::Compose(const All& notifications) {
    std::vector<const Notification*> all;
    for (const auto& [id, notification] : notifications) all.push_back(&notification);
    // False sorts before true, so the negation puts the summary on top. Equal keys stay in the
    // order of the map.
    std::ranges::stable_sort(
        all, {}, [](const Notification* one) { return std::pair(!one->isGroupSummary, one->sortKey); });
    // Needs at least one notification. Show adds one before writing, and Clear removes a notice
    // instead of writing it empty.
    const Notification& first = *all.front();
    DesktopNotices::Notice notice{TitleOf(first), TextOf(first), PictureOf(first)};
    for (std::size_t i = 1; i < all.size(); ++i)
        notice.text += '\n' + TitleOf(*all[i]) + " - " + TextOf(*all[i]);
    return notice;
}

void DisplayedNotifications::Write(Notice& notice, bool isQuiet) {
    DesktopNotices::Notice written = Compose(notice.notifications);
    written.isQuiet = isQuiet;
    notice.text = written.text;
    // The text is kept for Refresh to compare with. Without a number back there is no notice on
    // the desktop, and the log gets the text.
    notice.number = desktop.Show(written, notice.number);
    if (!notice.number) Engine::Log("[Notification] " + written.title + " - " + written.text);
}

void DisplayedNotifications::Show(const std::string& id, const Notification& notification) {
    // An id may come back with another group. Taking it out of its old place first keeps it from
    // standing in two notices.
    Clear(id);
    // The prefix keeps a group named "7" apart from a lone notification with the id "7".
    Notice& notice = notices[notification.group.empty() ? id : "group " + notification.group];
    notice.notifications.Set(id, notification);
    Write(notice, IsQuiet(notification));
}

std::string DisplayedNotifications::PlaceOf(const std::string& id) const {
    for (const auto& [place, notice] : notices) {
        if (notice.notifications.Contains(id)) return place;
    }
    return {};
}

void DisplayedNotifications::Clear(const std::string& id) {
    const std::string place = PlaceOf(id);
    if (place.empty()) return;
    Notice& notice = notices[place];
    notice.notifications.Remove(id);
    // Those that remain were announced before, so the shorter notice is written quietly.
    if (!notice.notifications.Empty()) return Write(notice, true);
    if (notice.number) desktop.Close(*notice.number);
    notices.Remove(place);
}

void DisplayedNotifications::ClearAll() {
    for (const auto& [place, notice] : notices) {
        if (notice.number) desktop.Close(*notice.number);
    }
    notices.Clear();
}

void DisplayedNotifications::Refresh() {
    if (notices.Empty()) return;
    for (const auto& [number, isTouched] : desktop.TakeGone()) {
        const auto place = std::ranges::find_if(
            notices, [&, number = number](const auto& entry) { return entry.second.number == number; });
        if (place == notices.end()) continue;
        // Copied because the entry goes before the listeners are called, who may themselves show
        // or clear notifications.
        const All all = place->second.notifications;
        notices.Remove(std::string(place->first));
        if (!isTouched) continue;
        for (const auto& [id, notification] : all) touched(id, notification);
    }
    const std::int64_t now = Engine::Clock::Current().UtcNow().UnixSeconds();
    // Stopwatches move in whole seconds, so a second call within the same one has nothing new to
    // compare.
    if (std::exchange(refreshedAt, now) == now) return;
    for (auto& [place, notice] : notices) {
        // The log tells of each once.
        if (notice.number && Compose(notice.notifications).text != notice.text) Write(notice, true);
    }
}

}  // namespace Vuderaz::Platform

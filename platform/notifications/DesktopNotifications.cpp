/*
 * Plays the part of a phone's notification system on a computer: it keeps what is scheduled in a
 * file and shows it when its time comes. Every frame, and every second while the game is away,
 * ShowDue looks for what is due, and TakeDue takes it out of the pending ones or moves it on to
 * its next time. What came due before the start goes to a separate list instead and isn't shown.
 * StatusOf and LastInteracted use that list according to a preference, and changes to the pending
 * ones or the channels are saved as a whole.
 */
#include "platform/notifications/DesktopNotifications.h"

#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/frame/AppState.h"
#include "engine/frame/Outside.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/core/events/PlatformApplicationEvents.h"

namespace Vuderaz::Platform {
namespace {

// "granted" unless set. With "asks" and "refuses" the player hasn't decided yet, and will agree to the next
// request or not; they have said no with "denied", and with "never" don't want to be asked again.
constexpr const char* permissionKey = "Device.NotificationPermission";

std::string Permission() { return Engine::PreferenceStore::Current().Get(permissionKey, "granted"); }

std::string WhileClosed() {
    return Engine::PreferenceStore::Current().Get(DesktopNotifications::whileClosedKey, "missed");
}

// The moment itself counts as due. The time is read without a check, so whatever is pending must
// have one.
bool IsDue(const Notification& notification) {
    const Engine::Clock& clock = Engine::Clock::Current();
    return clock.ToUtc(*notification.fireTime) <= clock.UtcNow();
}

}  // namespace

// The members are set up in the order of their declaration: the file must exist before the state
// is read from it. A file that can't be read gives an empty state.
DesktopNotifications::DesktopNotifications(PlatformApplicationEvents& events, FilePersistency wanted)
    : events(events),
      file(std::move(wanted)),
      state(file.Read<State>().value_or(State())),
      frames(events.OnApplicationUpdate.Subscribe([this] { ShowDue(); })),
      away(Engine::AppState::Current().everySecondAway.Subscribe([this] { ShowDue(); })) {
    // Goes through a copy, because entries are removed on the way. Without a time an entry could
    // not be compared in IsDue.
    for (const auto& [id, notification] : Engine::OrderedMap(state.pending)) {
        if (!notification.fireTime) state.pending.Remove(id);
    }
    // Done before the first frame, or ShowDue would show these as if they had just come due.
    TakeDue([this](const std::string& id, const Notification& due) { meanwhile.Set(id, due); });
    displayed.touched.Subscribe([this](const std::string& id, const Notification& notification) {
        lastTouched = {id, notification, NotificationSource::Local};
        Engine::Outside::Current().BringBack();
    });
}

DesktopNotifications::~DesktopNotifications() {
    // Both subscriptions call into this object, so they have to end with it.
    events.OnApplicationUpdate.Unsubscribe(frames);
    // A service may go last of all.
    if (Engine::AppState::Exists()) Engine::AppState::Current().everySecondAway.Unsubscribe(away);
}

AuthorizationStatus DesktopNotifications::Authorization() const {
    const std::string permission = Permission();
    if (permission == "granted") return AuthorizationStatus::Authorized;
    const bool isOpen = permission == "asks" || permission == "refuses";
    // Anything else, "denied" and "never" as well as an unknown text, counts as denied.
    return isOpen ? AuthorizationStatus::NotDetermined : AuthorizationStatus::Denied;
}

void DesktopNotifications::RequestAuthorization(Answered answered) {
    const std::string permission = Permission();
    if (permission == "granted") return;
    if (permission == "asks") Engine::PreferenceStore::Current().Set(permissionKey, "granted");
    if (permission == "refuses") Engine::PreferenceStore::Current().Set(permissionKey, "denied");
    // Authorization reads the preference anew and so sees what was just stored: "asks" is answered
    // with Authorized and false, "never" with Denied and true.
    answered(Authorization(), permission == "never");
}

// What the player has turned off stays off.
void DesktopNotifications::SetChannels(const std::vector<NotificationChannel>& channels) {
    const std::vector<NotificationChannel> before = std::exchange(state.channels, channels);
    for (NotificationChannel& channel : state.channels) {
        const auto known = std::ranges::find(before, channel.id, &NotificationChannel::id);
        // Only a channel that was off keeps its old importance, and the others take the new one.
        // Channels that are missing from the new list are forgotten, along with having been off.
        if (known != before.end() && !known->Enabled()) channel.importance = known->importance;
    }
    Save();
}

void DesktopNotifications::Schedule(int id, const Notification& notification) {
    // An id that is pending already gets the new notification in place of the old.
    state.pending.Set(std::to_string(id), notification);
    Save();
}

NotificationStatus DesktopNotifications::StatusOf(int id) const {
    const std::string name = std::to_string(id);
    // Pending comes first, so a repeating notification counts as scheduled even while it is on
    // display.
    if (state.pending.Contains(name)) return NotificationStatus::Scheduled;
    const bool isSeen = displayed.Shows(name) || (meanwhile.Contains(name) && WhileClosed() != "missed");
    return isSeen ? NotificationStatus::Delivered : NotificationStatus::Unavailable;
}

std::optional<NotificationData> DesktopNotifications::LastInteracted() const {
    // A touch in this run goes before anything that came due while the game was closed.
    if (lastTouched) return lastTouched;
    if (meanwhile.Empty() || WhileClosed() != "opened") return std::nullopt;
    // Only what was due gets into this list, so each entry has a time. The latest one stands for
    // the notification that opened the game.
    const auto latest =
        std::ranges::max_element(meanwhile, {}, [](const auto& entry) { return *entry.second.fireTime; });
    return NotificationData{latest->first, latest->second, NotificationSource::Local};
}

void DesktopNotifications::Cancel(int id) {
    // Nothing is written when the id wasn't pending. One that is already on display stays there.
    if (state.pending.Remove(std::to_string(id))) Save();
}

void DesktopNotifications::CancelAll() {
    if (state.pending.Empty()) return;
    state.pending.Clear();
    Save();
}

void DesktopNotifications::OpenSettings() {
    Engine::Log("[Notification] This computer has no settings for notifications.");
}

template <class Take>
bool DesktopNotifications::TakeDue(Take take) {
    bool isAnyDue = false;
    // Goes through a copy, as both this loop and whoever is called change the pending ones. Each
    // id comes up once per call, so if the next time has passed too, it waits for the next call.
    for (const auto& [id, known] : Engine::OrderedMap(state.pending)) {
        // Whoever was told of those before may have cancelled it.
        const Notification* const pending = state.pending.Find(id);
        if (!pending || !IsDue(*pending)) continue;
        // Copied because the pointer leads into the map, which changes before the notification is
        // handed on.
        const Notification notification = *pending;
        isAnyDue = true;
        // The next time is set before take is called, so that whoever hears of the notification
        // can still cancel its repetitions.
        if (const auto next = notification.Next()) {
            state.pending.Set(id, *next);
        } else {
            state.pending.Remove(id);
        }
        take(id, notification);
    }
    return isAnyDue;
}

void DesktopNotifications::ShowDue() {
    displayed.Refresh();
    // This runs every frame, and without the check the file would be written each time.
    if (std::ranges::none_of(state.pending, [](const auto& entry) { return IsDue(entry.second); })) return;
    TakeDue([this](const std::string& id, const Notification& due) { Show(id, due); });
    Save();
}

void DesktopNotifications::Show(const std::string& id, const Notification& notification) {
    const auto channel = std::ranges::find(state.channels, notification.channelId, &NotificationChannel::id);
    // The notification has left the pending ones by now, so with an unknown or disabled channel
    // this occurrence is dropped and not shown later.
    if (channel == state.channels.end() || !channel->Enabled()) return;
    displayed.Show(id, notification);
    received({id, notification, NotificationSource::Local});
}

void DesktopNotifications::Save() const {
    // A failure is only logged. The state in memory stays valid for this run, and the next change
    // writes all of it again.
    if (const Engine::Result<> written = file.WriteInPassing(state); !written)
        Engine::LogWarning("[Notification] They can't be remembered: " + Engine::Describe(written.error()));
}

}  // namespace Vuderaz::Platform

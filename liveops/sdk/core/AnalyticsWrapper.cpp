/*
 * Passes the SDK's own events on to the game's analytics if an allow list names them. Callers give
 * SendEvent a short name; the prefix makes it a full id, which is looked up in the set, and what
 * passes gets the SDK's version and goes on to IAnalytics. Whatever is not on the list, or comes
 * after the analytics are gone, is dropped without an error, so callers can report without
 * checking first. The constructor fills the set, from the host's list or the usual one here, and
 * SetAllowList can replace its contents at any later time.
 */
#include "liveops/sdk/core/AnalyticsWrapper.h"

#include <array>
#include <string_view>

namespace VUV::Liveops {
namespace {

// Part of every id that is sent and looked up. A host's own list has to spell it out, as in
// "liveops_sdk:offers:offer_valid", because SetAllowList takes those names as they are. The usual
// list below leaves it off and gets it from UsualList. Changing it here would therefore make the
// lists that hosts already have match nothing.
const std::string prefix = "liveops_sdk:";

// What may be told when the host gives no list. A new event has to be added here as well as sent,
// or it is dropped in silence for these hosts. The size must be kept in step with the names: one
// name more than 94 doesn't compile, while one fewer leaves an empty view at the end, which
// UsualList would turn into an entry of just the prefix. The order doesn't matter, since the names
// end up in a set. Names with a colon belong to one module, such as "wheel:spin_error"; the others
// are about setting up the SDK.
constexpr std::array<std::string_view, 94> usualList{"blast_module_created_with_success",
                                                     "blast_options_null",
                                                     "builder_created_with_success",
                                                     "collectibles_module_created_with_success",
                                                     "collectibles_options_null",
                                                     "content_slot_module_created_with_success",
                                                     "content_slot_options_null",
                                                     "metagame_client_not_received_on_liveops_options",
                                                     "module_not_found_on_initialization_list",
                                                     "offers_module_created_with_success",
                                                     "offers_options_null",
                                                     "queue_manager_already_initialized",
                                                     "queue_manager_initialized_with_success",
                                                     "sdk_created_with_success",
                                                     "sdk_disabled_by_config",
                                                     "sdk_start_initialization",
                                                     "time_to_initialize_liveops_module",
                                                     "time_to_initialize_liveops_sdk",
                                                     "triggering_system_already_initialized",
                                                     "triggering_system_initialized_with_success",
                                                     "try_build_without_valid_options",
                                                     "wheel_controller_null",
                                                     "wheel_module_created_with_success",
                                                     "wheel_options_null",
                                                     "offers:available_offer",
                                                     "offers:display_offer",
                                                     "offers:enable_offer",
                                                     "offers:enable_offer_server_failed",
                                                     "offers:enable_offer_server_request",
                                                     "offers:enable_offer_server_success",
                                                     "offers:get_offer_success",
                                                     "offers:offer_click",
                                                     "offers:offer_download",
                                                     "offers:offer_downloads_finished",
                                                     "offers:offer_enabled_changed",
                                                     "offers:offer_valid",
                                                     "offers:on_get_offers_failed",
                                                     "offers:on_get_offers_succeeded",
                                                     "offers:purchase_failure",
                                                     "offers:purchase_start",
                                                     "offers:purchase_success",
                                                     "offers:render_failure",
                                                     "offers:render_requested",
                                                     "offers:render_success",
                                                     "wheel:action_error",
                                                     "wheel:action_requested",
                                                     "wheel:dismissed",
                                                     "wheel:get_wheels",
                                                     "wheel:get_wheels_error",
                                                     "wheel:get_wheels_success",
                                                     "wheel:purchase_ticket_error",
                                                     "wheel:purchase_ticket_requested",
                                                     "wheel:purchase_ticket_success",
                                                     "wheel:show_attempted",
                                                     "wheel:show_before_attempt",
                                                     "wheel:show_error",
                                                     "wheel:show_passive_requested",
                                                     "wheel:show_requested",
                                                     "wheel:show_switched_to_premium",
                                                     "wheel:show_warning",
                                                     "wheel:spin_attempted",
                                                     "wheel:spin_error",
                                                     "wheel:spin_requested",
                                                     "wheel:spin_success",
                                                     "wheel:spin_success_wheel_state_updated",
                                                     "blast:flip_symbol_failure",
                                                     "blast:flip_symbol_requested",
                                                     "blast:flip_symbol_success",
                                                     "blast:get_blast_single_success",
                                                     "blast:get_blasts_failure",
                                                     "blast:get_blasts_requested",
                                                     "blast:get_blasts_success",
                                                     "blast:get_player_details_failure",
                                                     "blast:get_player_details_requested",
                                                     "blast:get_player_details_success",
                                                     "blast:show_dismiss",
                                                     "blast:show_failure",
                                                     "blast:show_requested",
                                                     "blast:show_success",
                                                     "collectibles:get_album_details_failure",
                                                     "collectibles:get_album_details_requested",
                                                     "collectibles:get_album_details_success",
                                                     "collectibles:get_pack_details_failure",
                                                     "collectibles:get_pack_details_requested",
                                                     "collectibles:get_pack_details_success",
                                                     "collectibles:get_player_albums_failure",
                                                     "collectibles:get_player_albums_requested",
                                                     "collectibles:get_player_albums_success",
                                                     "collectibles:get_player_finished_albums_failure",
                                                     "collectibles:get_player_finished_albums_requested",
                                                     "collectibles:get_player_finished_albums_success",
                                                     "collectibles:set_album_details_success",
                                                     "collectibles:set_player_albums_success",
                                                     "collectibles:set_player_finished_albums_success"};

// Makes the full ids that SendEvent compares with, so "blast:show_success" is kept as
// "liveops_sdk:blast:show_success". The set is built anew on each call, and the caller owns it.
std::set<std::string> UsualList() {
    std::set<std::string> ids;
    // The view has to become a string first, as a std::string can't be joined to a
    // std::string_view with + before C++26. A name listed twice would do no harm, because the set
    // keeps one of them.
    for (const std::string_view name : usualList) ids.insert(prefix + std::string(name));
    return ids;
}

}  // namespace

// The analytics are held by a handle and not owned: whoever made them must keep them for as long
// as events are to arrive. In the initializer the name outside the brackets is the member and the
// one inside is the parameter.
AnalyticsWrapper::AnalyticsWrapper(Vuderaz::Platform::Analytics::IAnalytics& analytics,
                                   const AllowList& allowed)
    : analytics(analytics) {
    // The shared set exists by now, made by the member's own initializer, but it is empty and
    // would let nothing through. This fills it, so that the constructor and later changes follow
    // the same rule.
    SetAllowList(allowed);
}

// Writes into the set that the pointer leads to and leaves the pointer alone. That is how copies
// of the wrapper see the change, and why the method can be const. A new set put in the pointer's
// place would reach this copy only. The former list is replaced and not added to: after a list
// with one id, only that id passes, and after std::nullopt the usual list is back.
void AnalyticsWrapper::SetAllowList(const AllowList& allowed) const {
    *allowList = allowed ? std::set(allowed->begin(), allowed->end()) : UsualList();
}

// The parameters are taken by value, so the version can be added without touching the caller's
// map.
void AnalyticsWrapper::SendEvent(const std::string& name, TextMap parameters) const {
    const std::string id = prefix + name;
    // The handle is asked first, since the analytics may have gone since the last event. The list
    // is asked for the full id and not for `name`, which would never match the usual list.
    if (!analytics || !allowList->contains(id)) return;
    // Set after the caller's parameters are in, and only for events that will be sent.
    parameters.Set("sdk_version", sdkVersion);
    analytics->SendEvent(id, parameters);
}

}  // namespace VUV::Liveops

/*
 * Turns texts from data into calls on scene objects, and raises them ahead of the listeners that
 * code added. Add stores a call without a target and fills that in through the references. Until
 * then, or once the target is gone, Raise passes the call over.
 */
#include "engine/scene/DataEvent.h"

#include "engine/data/ReadData.h"

namespace Engine {

void DataEvent::Raise() const {
    // A called operation may change the list, so a copy is walked.
    const std::vector<Call> snapshot = calls;
    for (const Call& call : snapshot) {
        if (call.target) call.target->Call(call.operation, call.argument);
    }
    listeners.Raise();
}

void DataEvent::RedirectTo(const Copies& copies) {
    for (Call& call : calls) copies.Redirect(call.target);
}

void DataEvent::Add(const std::string& text, References& references) {
    // In "Door:Open=fast" colon is 4 and equals is 9, which gives "Open" and "fast". Without '='
    // the count is too large, and substr stops at the end.
    const std::size_t colon = text.find(':'), equals = text.find('=', colon);
    DataReader::Expect(colon != text.npos, "\"Path/To/Object:Operation\" belongs here");
    const std::size_t place = calls.size();
    calls.push_back({{}, text.substr(colon + 1, equals - colon - 1), {}});
    if (equals != text.npos) calls.back().argument.text = text.substr(equals + 1);
    // An index is kept, as later Adds may move the elements of calls.
    references.WhenAllStand(text.substr(0, colon), [this, place](SceneObject& target) {
        Call& call = calls[place];
        if (!target.CanCall(call.operation, call.argument)) {
            const std::string taken =
                call.argument.text.empty() ? "" : " that takes '" + call.argument.text + "'";
            throw DataError("'" + target.Name() + "' has no operation '" + call.operation + "'" + taken);
        }
        call.target = target;
    });
}

void ReadFrom(const Json& json, DataEvent& event, References* references) {
    DataReader::Expect(references != nullptr, "nothing can be called from here");
    event.calls.clear();
    if (json.is_string()) return event.Add(json.get<std::string>(), *references);
    for (const std::string& text : ReadAs<std::vector<std::string>>(json)) event.Add(text, *references);
}

}  // namespace Engine

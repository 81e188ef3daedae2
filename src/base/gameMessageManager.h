#pragma once
#include <optional>
#include <string_view>

#include "engine/object/fn.h"
#include "engine/object/object.h"

// The message bus. Messages are structs; posting calls every subscriber at once, oldest subscription first. Each target has one handler
// for each message: a second one silences it, which the log calls an error. What a kind of view does otherwise is a virtual function.

/// The part of the bus that knows no types.
namespace messageBus {
using Handler = engine::Fn<void*>;
/// A message's id from its name; 0, with a line in the log, for an undeclared one.
int getMessageByDefine(std::string_view name);
void add(engine::OwnerId target, int id, Handler handler);
void send(int id, void* message);
void remove(engine::OwnerId target, int id);
bool isAdded(engine::OwnerId target, int id);
bool hasSubscribers(int id);
/// For tools and tables, which know only the name: a handler that hears no fields, a message whose fields are all as declared.
void subscribe(engine::OwnerId target, std::string_view name, engine::Fn<> handler);
void post(std::string_view name);

/// The name of a message's or a view's class.
template <class T>
constexpr std::string_view nameOf() {
    std::string_view text = __PRETTY_FUNCTION__;  // "... nameOf() [with T = NAME; ..."
    text.remove_prefix(text.find("T = ") + 4);
    return text.substr(0, text.find_first_of(";]"));
}
template <class M>
int idOf() {
    static const int id = getMessageByDefine(nameOf<M>());
    return id;
}
}  // namespace messageBus

/// Subscribes `target` to each of these messages until it is removed; a view does so in onMessageListener() and loses them when it leaves
/// the scene.
template <class... Messages, class F>
void VeskDAddMessage(engine::OwnerId target, F handler) {
    (messageBus::add(target, messageBus::idOf<Messages>(),
                     [handler](void* message) mutable {
                         std::optional<Messages> empty;  // of a post by name
                         handler(message ? *static_cast<Messages*>(message) : empty.emplace());
                     }),
     ...);
}
/// The same for an object; none for null.
template <class... Messages, class F>
void VeskDAddMessage(const engine::Object* target, F handler) {
    if (target) VeskDAddMessage<Messages...>(target->id(), std::move(handler));
}

/// Calls every subscriber of M before it returns. All of them see the same message: what one changes in it, the next ones read.
template <class M>
void VeskDSendMessage(M message) {
    messageBus::send(messageBus::idOf<M>(), &message);
}

/// Ends one subscription.
template <class M>
void VeskDRemoveMessageFromTargetByName(engine::OwnerId target) {
    messageBus::remove(target, messageBus::idOf<M>());
}
/// Whether the target is subscribed to M.
template <class M>
bool VesDIsMessageAddByTarget(engine::OwnerId target) {
    return messageBus::isAdded(target, messageBus::idOf<M>());
}
/// Whether anybody is.
template <class M>
bool VesDIsMessageAdd() {
    return messageBus::hasSubscribers(messageBus::idOf<M>());
}

void VeskDRemoveMessageByTarget(engine::OwnerId target);  // ends all subscriptions of the target
bool VesDHasMessageByTarget(engine::OwnerId target);      // whether it has any
void VesDRemoveAllMessage();                              // ends everybody's

#pragma once
#include "engine/object/fn.h"
#include "engine/object/value.h"

namespace engine {
enum class Platform { Android, Ios, Desktop };
enum class Build { Developer, Beta, Release };  // for whom the game runs: its developers, testers or players
Platform platform();
Build build();
void setPlatform(Platform platform);
void setBuild(Build build);

void setClipboard(std::string_view text);
void openLink(std::string_view url);  // http and https only

/// Services of the device, registered in C++. An unregistered one answers nothing, which is logged once; the caller's default holds.
/// The engine brings these, and a later `provide` takes their place:
///   device   model, system, language, carrier, network ("wifi", "none"), freeMemory (MB), safeArea {top, bottom} in points
///   browser  open {url}
///   notices  add {key, text, seconds, replace}, remove {key}, clear, pending: a list of {key, text, at}
///   alert    show {title, text, buttons: [..]}; "alertClosed" comes with the button's number, from 0
///   voice    see voice.h
void provide(std::string service, std::function<std::optional<Value>(std::string_view method, const Value& arguments)> fn);
std::optional<Value> ask(std::string_view service, std::string_view method, const Value& arguments = {});

/// Calls from the device. One handler for each name.
/// "front" and "background" come whenever the game does so.
void onPhone(std::string name, Fn<const std::string&> fn);
void callFromPhone(const std::string& name, const std::string& text);
void setInFront(bool inFront);
bool inFront();
}  // namespace engine

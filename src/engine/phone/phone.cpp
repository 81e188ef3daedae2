#include "engine/phone/phone.h"

namespace engine {
Platform platform() { return Platform::Desktop; }
Build build() { return Build::Developer; }
void setPlatform(Platform) {}
void setBuild(Build) {}
void setClipboard(std::string_view) {}
void openLink(std::string_view) {}
void provide(std::string, std::function<std::optional<Value>(std::string_view, const Value&)>) {}
std::optional<Value> ask(std::string_view, std::string_view, const Value&) { return {}; }
void onPhone(std::string, Fn<const std::string&>, bool) {}
void callFromPhone(const std::string&, const std::string&) {}
void setInFront(bool) {}
bool inFront() { return true; }
}  // namespace engine

/*
 * Gathers small device services: clipboard, shaking, notices, crash lines and screenshots. Only
 * shaking keeps state, a table with one owner per class that ties VeskDShackON(), VeskDShackOFF()
 * and unload() together.
 */
#include "ui/phone/device.h"

#include "engine/dev/log.h"
#include "engine/object/className.h"
#include "ui/phone/fabric.h"
#include "ui/phone/native.h"
#include "ui/phone/notices.h"

void VeskDCopyText(std::string_view text) {
    if (text.empty()) return;
    if (engine::platform() == engine::Platform::Desktop) return engine::setClipboard(text);
    callAndroid({"copy", Gives::Nothing, "JavaUtils"}, {text});
    callIos({"copyString", Gives::Nothing, "ObjcUtils"}, {{"text", text}});
}

static std::map<std::string, engine::OwnerId> hearShakes;  // by class
void VeskDShackON(const engine::Object& owner, engine::Fn<> handler) {
    // Drops the handler of an earlier object of the same class, whose id the next line would
    // overwrite and so lose.
    VeskDShackOFF(owner);
    hearShakes[engine::className(owner)] = owner.id();
    engine::onShake(owner.id(), std::move(handler));
}
void VeskDShackOFF(const engine::Object& owner) {
    // The stored id is silenced, not that of the object passed in, so any object of the class ends
    // the listening.
    if (const auto heard = hearShakes.extract(engine::className(owner))) engine::onShake(heard.mapped(), nullptr);
}
void ShackModule::unload() {
    for (const auto& [name, owner] : std::exchange(hearShakes, {})) engine::onShake(owner, nullptr);
}

void VeskDAddNotice(double seconds, const std::string& key, const std::string& message, NoticeOptions options) {
    // Rounded up after checkTime(), so that a notice doesn't come early: 2.2 seconds become 3.
    const auto at = int64_t(std::ceil(noticeModule::checkTime(seconds)));
    notificationManager::addNotification({key, message, at, options.isCoverOld, options.isReaptUnitDay});
}

void VeskDFabricLog(std::string_view line) {
    engine::log(engine::LogLevel::Debug, "crash", line);
    fabric::log(line);
}

engine::Ref<engine::Capture> VeskDCreateScreenShot() {
    auto picture = engine::create<engine::Capture>();
    picture->setAnchor({0.5f, 0.5f});
    picture->setPosition(engine::Vec2(engine::screenSize().w, engine::screenSize().h) / 2.f);
    picture->draw(engine::scene());
    return picture;
}

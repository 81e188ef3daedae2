#include "app/common/device.h"

#include "app/common/phone/fabric.h"
#include "app/common/phone/notices.h"
#include "engine/dev/log.h"

void VeskDAddNotice(double seconds, const std::string& key, const std::string& message, NoticeOptions options) {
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

#pragma once
#include <string>

#include "engine/input/touch.h"
#include "engine/phone/phone.h"
#include "engine/render/render.h"
#include "ui/nodes/shakeOffsetModule.h"

// Services of the phone.

void VeskDCopyText(std::string_view text);

/// Notices of more than one kind of work; each queue has one of its own too.
inline constexpr std::string_view NOTIFICATION_LOCAL_EPIC_WAR = "NOTIFICATION_LOCAL_EPIC_WAR",
                                  NOTIFICATION_LOCAL_GROWUPFUND = "NOTIFICATION_LOCAL_GROWUPFUND",
                                  NOTIFICATION_LOCAL_HARVESTTIME = "NOTIFICATION_LOCAL_HARVESTTIME",
                                  NOTIFICATION_LOCAL_HERO_CANEXECUTE = "NOTIFICATION_LOCAL_HERO_CANEXECUTE",
                                  NOTIFICATION_LOCAL_HERO_TRAINFINISH = "NOTIFICATION_LOCAL_HERO_TRAINFINISH",
                                  NOTIFICATION_LOCAL_MERCHANTE = "NOTIFICATION_LOCAL_MERCHANTE",
                                  NOTIFICATION_LOCAL_NOTICE_TREEDAY = "NOTIFICATION_LOCAL_NOTICE_TREEDAY",
                                  NOTIFICATION_LOCAL_NOTICE_SEVENDAY = "NOTIFICATION_LOCAL_NOTICE_SEVENDAY",
                                  NOTIFICATION_LOCAL_NOTICE_FIFTEENDAY = "NOTIFICATION_LOCAL_NOTICE_FIFTEENDAY",
                                  NOTIFICATION_LOCAL_RECHARGEWEEKLY_NOTICE = "NOTIFICATION_LOCAL_RECHARGEWEEKLY_NOTICE";
struct NoticeOptions {
    bool isCoverOld = false;      // takes the place of an earlier one with that key
    bool isReaptUnitDay = false;  // comes every day
};
/// A notice of the phone after so many seconds, or at the end of the hours in which the player wants none.
void VeskDAddNotice(double seconds, const std::string& key, const std::string& message, NoticeOptions options = {});

/// How the phone is held, in thousandths of the earth's pull. One handler for each name.
inline void VeskDAddShakeOffsetHandl(engine::Fn<engine::Vec3> handler, std::string_view name) {
    shakeOffsetModule::addHandl(std::move(handler), name);
}
inline void VeskDDelShakeOffsetHandl(std::string_view name) { shakeOffsetModule::delHandl(name); }
/// Tells the owner of each shake, for as long as it is there or until VeskDShackOFF(). Of several of one class only the newest hears it.
void VeskDShackON(const engine::Object& owner, engine::Fn<> handler);
void VeskDShackOFF(const engine::Object& owner);
namespace ShackModule {
void unload();
}  // namespace ShackModule

/// A line for the report of a crash.
void VeskDFabricLog(std::string_view line);
/// The running scene as it looks now, in the middle of the screen.
engine::Ref<engine::Capture> VeskDCreateScreenShot();

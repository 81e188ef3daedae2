#pragma once
#include <string>

#include "app/common/shakeOffsetModule.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/phone/phone.h"
#include "engine/render/render.h"

// Services of the phone.

inline void VeskDCopyText(std::string_view text) { engine::setClipboard(text); }

struct NoticeOptions {
    bool isCoverOld = false;        // takes the place of an earlier one with that key
    bool isReaptUnitDay = false;    // comes every day
};
/// A notice of the phone after so many seconds, or at the end of the hours in which the player wants none.
void VeskDAddNotice(double seconds, const std::string& key, const std::string& message, NoticeOptions options = {});

/// How the phone is held, in thousandths of the earth's pull. One handler for each name.
inline void VeskDAddShakeOffsetHandl(engine::Fn<engine::Vec3> handler, std::string_view name) { shakeOffsetModule::addHandl(std::move(handler), name); }
inline void VeskDDelShakeOffsetHandl(std::string_view name) { shakeOffsetModule::delHandl(name); }
/// Shakes, until the owner is gone.
inline void VeskDShackON(const engine::Object& owner, engine::Fn<> handler) { engine::onShake(owner.id(), std::move(handler)); }
inline void VeskDShackOFF(const engine::Object& owner) { engine::onShake(owner.id(), nullptr); }

/// A line for the report of a crash.
inline void VeskDFabricLog(std::string_view line) { engine::log(engine::LogLevel::Info, "crash", line); }
/// The running scene as it looks now, in the middle of the screen.
engine::Ref<engine::Capture> VeskDCreateScreenShot();

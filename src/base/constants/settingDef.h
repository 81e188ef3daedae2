#pragma once

/// Settings that the server keeps for each player. What this client remembers stands in base/settings.h.
namespace gSettingKeyType {
inline constexpr int
    QueueShowSwitch = 1, HideAllianceGiftMailNickname = 2, ShareEquipmentToAllianceChat = 3, QueueShowSolider = 4,
    HideAllianceGiftMailGiftName = 5, bingPhoneReward = 6;
}

/// Whether the player may change this setting himself.
bool gCanSettingKeyType(int key);

/// Whether a setting can take this value. A change needs both: a key that he may change, and a value that it takes.
bool gSettingValueCheck(int key, double value);

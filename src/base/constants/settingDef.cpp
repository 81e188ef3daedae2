/*
 * Vets the key of a player setting by range and its value by that key's own rule; a new key needs
 * both.
 */
#include "base/constants/settingDef.h"

#include "base/constants/wholeDefine.h"

bool gCanSettingKeyType(int key) { return key >= gSettingKeyType::QueueShowSwitch && key <= gSettingKeyType::bingPhoneReward; }

// The queue keys take fractions such as 0.5, the others exactly 0 or 1.
bool gSettingValueCheck(int key, double value) {
    switch (key) {
        case gSettingKeyType::QueueShowSwitch:
        case gSettingKeyType::QueueShowSolider:
            return value >= 0 && value <= 1;
        case gSettingKeyType::HideAllianceGiftMailNickname:
        case gSettingKeyType::ShareEquipmentToAllianceChat:
        case gSettingKeyType::HideAllianceGiftMailGiftName:
        case gSettingKeyType::bingPhoneReward:
            return value == gStatus::YES || value == gStatus::NO;
        default:
            return false;
    }
}

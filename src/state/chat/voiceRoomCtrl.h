#pragma once
#include "base/constants/errDef.h"
#include "state/ctrl.h"

/// The voice room in which the player has a place.
struct VoiceRoom {
    static constexpr std::string_view name = "voiceRoom";
    int64_t roomID = 0;  // 0: none
    std::string sdkUID;  // as the voice service knows him there
    KEPT(roomID, sdkUID)
};

class voiceRoomCtrl : public Ctrl {
public:
    const VoiceRoom& roomInfo() const { return player<VoiceRoom>(); }
    void updateSDKUID(const std::string& sdkUID) {
        Realm::running().perform("updateSDKUID", [=](Realm& realm) -> ErrCode {
            realm.player<VoiceRoom>().sdkUID = sdkUID;
            return gErrDef::Err_None;
        });
    }
    void exitRoom(const std::string& channel) {
        Realm::running().perform("exitRoom", [=](Realm& realm) -> ErrCode {
            VoiceRoom& room = realm.player<VoiceRoom>();
            if (std::to_string(room.roomID) == channel) room = {};
            return gErrDef::Err_None;
        });
    }
};

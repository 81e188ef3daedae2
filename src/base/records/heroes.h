#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "base/records/ids.h"

struct Hero {
    int64_t id = 0;
    int state = 0;
    int level = 1, quality = 0;
    int64_t power = 0;
};

/// One of the nine miraculous weapons.
struct Weapon {
    int daily_normal_remake = 0, daily_advanced_remake = 0;  // awakenings today
    int64_t total_power = 0;
};

/// What an awakening of a weapon could bring.
struct Candidate {
    struct Attribute { int64_t buffType = 0; double value = 0, cur = 0; };

    int64_t weaponID = 0;
    int key = 0;
    bool isSelected = false, isCmd = false;  // isCmd: marked
    int64_t prePower = 0, oriPower = 0;
    std::array<Attribute, 4> attributes;
};

// --- Heroes ---

/// Who defends the city changed: by itself; another line-up was chosen; one line-up was changed.
struct MESSAGE_SERVER_HERO_NOTICEDEFEND {};
struct MESSAGE_SERVER_HERO_SETLISTDENFEND {};
struct MESSAGE_SERVER_HERO_SETSINGLEDENFEND {};
/// Heroes on the training ground: one began, gave up, brought home what he learned, was sped up, is done.
struct MESSAGE_SERVER_HEROTRAIN_TRAINSUCCESS {};
struct MESSAGE_SERVER_HEROTRAIN_STOPSUCCESS {};
struct MESSAGE_SERVER_HEROTRAIN_GAINSUCCESS {};
struct MESSAGE_SERVER_HEROTRAIN_SPEEDSUCCESS {};
struct MESSAGE_SERVER_HEROTRAIN_NOTIFY {};
/// Heroes in the prison: one came, was released, was executed.
struct MESSAGE_SERVER_HEROJAIN_NOTICEOTHERHERO {};
struct MESSAGE_SERVER_HEROJAIN_RELEASESUCCESS {};
struct MESSAGE_SERVER_HEROJAIN_EXECUTESUCCESS {};

// --- Artifacts ---

/// One was unlocked, refined, awakened.
struct MESSAGE_SERVER_GODEQUIP_UNLOCK {};
struct MESSAGE_SERVER_GODEQUIP_REFINE_BACK {};
struct MESSAGE_SERVER_GODEQUIP_AWAKE_BACK {};

// --- Miraculous weapons ---

/// A weapon was awakened; the result was kept, or not; it was assembled; one of its chips changed.
struct MESSAGE_SERVER_GODEQUIP_WAKE_BACK { int64_t weaponID = 0; };
struct MESSAGE_SERVER_GODEQUIP_SAVE_BACK { int64_t weaponID = 0; };
struct MESSAGE_SERVER_GODEQUIP_CANCEL_BACK { int64_t weaponID = 0; };
struct MESSAGE_SERVER_GODEQUIP_MERGE_BACK { int64_t weaponID = 0; };
struct MESSAGE_SERVER_GODEQUIP_UNLOCK_UPDATE { int64_t weaponID = 0; };
/// `ret`: all ten chips of that weapon are unlocked.
struct MESSAGE_UI_GODEQUIP_NOTIFY_UNLOCK { int64_t weaponID = 0; bool ret = false; };
/// A chip fills the screen (with its state), or no longer.
struct MESSAGE_UI_GODEQUIP_PANELTOUCH_UPDATE { std::optional<bool> enable; std::optional<int> chipStatus; };
/// The page shows all its chips again.
struct MESSAGE_UI_GODEQUIP_CHIPS_UPDATE { int index = 0; };
/// A result was chosen or left; the assembled weapon is about to show; points at a chip that can be unlocked.
struct MESSAGE_UI_GODEQUIP_SELECTATTR_UPDATE {};
struct MESSAGE_UI_GODEQUIP_SHOWMODEL_UPDATE {};
struct MESSAGE_UI_GODEQUIP_TO_BEUNLOCK_CHIP {};

// --- War gems ---

/// All panels changed; the gems in them; the gems in the bag; the essence; a panel's name.
struct MESSAGE_UI_WARGEM_DATA {};
struct MESSAGE_UI_WARGEM_DATA_INLAY {};
struct MESSAGE_UI_WARGEM_DATA_BAG {};
struct MESSAGE_UI_WARGEM_REFREASH_ESSENCE {};
struct MESSAGE_UI_WARGEM_RENAME {};
/// A gem was asked to go into a hole.
struct MESSAGE_UI_WARGEM_MOUNT_REQ {};
/// Answers: put in, taken out, replaced, merged. `errCode` is shown for an error without a text.
struct MESSAGE_UI_WARGEM_MOUNT_RSP { ErrCode err = 0; std::string errCode; };
struct MESSAGE_UI_WARGEM_DISMOUNT_RSP { ErrCode err = 0; std::string errCode; };
struct MESSAGE_UI_WARGEM_REPLACE_RSP { ErrCode err = 0; std::string errCode; };
struct MESSAGE_UI_WARGEM_MERGE_RSP { ErrCode err = 0; std::string errCode; };
/// A hole got another colour.
struct MESSAGE_UI_WARGEM_CHANGE_COLOR { int lv = 0, idx = 0; };
enum class Enchanting { None, enchanted, forget, strenge };
/// An enchantment changed, and what plays for it.
struct MESSAGE_UI_WARGEM_REFREASH_ENCHANTED { int pos = 0; Enchanting aniType = Enchanting::None; };
/// The filter of the bag changed.
struct MESSAGE_UI_WARGEM_FILER_SETTING {};

#pragma once
#include <optional>
#include <vector>

#include "state/ctrl.h"

struct EquipmentPiece {
    int64_t eid = 0;
    int quality = 1;  // its effects count so many times
    bool operator==(const EquipmentPiece&) const = default;
    KEPT(eid, quality)
};
/// What any lord wears: it comes, and gets better, as his castle rises.
std::vector<EquipmentPiece> equipmentOf(const Realm& realm, Uid lord);

/// The player's equipment. There is no forge to work in: a piece waits at the blacksmith only after the cheat `forged`.
class equipmentCtrl : public Ctrl {
public:
    bool canGetEquipment() const;
    /// The piece that waits, which he takes and wears.
    std::optional<EquipmentPiece> getEquipment();
};

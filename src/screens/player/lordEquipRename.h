#pragma once
#include "ui/dialogs/commonInputBox.h"

/// Gives one of the lord's sets a name of the player's own. Without a name it has its number again.
class lordEquipRename : public commonInputBox {
public:
    enum RenameType { Gems = 3, Combination = 4 };
    void initData(int64_t setID, int renameType = Combination);
    void open(const engine::Value& record) override;
};

#include "base/constants/cityBuildConstDef.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "state/alliance/treasure/allianceTreasureCtrl.h"
#include "ui/playerFacts.h"

// Kinds of buildings that differ from a plain one by a name, a picture or one rule.

namespace {
/// Where soldiers and traps are made looks the same at every level.
class trainingHouse : public cityBuildBaseEntity {
    void updateViewModel() override {}
};
class cityBuildStables : public trainingHouse {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_116"); }
};
class cityBuildRange : public trainingHouse {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_117"); }
};
class cityBuildChariotPlant : public trainingHouse {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_118"); }
};
class cityBuildBarracks : public trainingHouse {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_119"); }
};
class cityBuildFortress : public trainingHouse {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_120"); }
};

class cityBuildCollege : public cityBuildBaseEntity {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_113"); }
};
class cityBuildEmbassy : public cityBuildBaseEntity {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_111"); }
};

class cityBuildDepot : public cityBuildBaseEntity {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_105"); }
    /// Busy while a free dig for the alliance's treasure waits.
    bool isCustomIdle() override { return VeskDGetCtrl<allianceTreasureCtrl>().getNextFreeTime() > 0; }
};

class cityBuildIronMine : public cityBuildBaseEntity {};

/// The ship of the harbour has no cell, and hears nothing.
class cityBuildHuoChuang : public cityBuildBaseEntity {
public:
    cityBuildHuoChuang() { buildIndex = bid = cityBuildConstDef::fixedBuildDef::HuoChuang; }

private:
    void loadView() override { loadBaseView(), showNamePlate("common_text_2478"); }
    void onMessageListener() override {}
};
}  // namespace

REGISTER_BUILD(cityBuildStables)
REGISTER_BUILD(cityBuildRange)
REGISTER_BUILD(cityBuildChariotPlant)
REGISTER_BUILD(cityBuildBarracks)
REGISTER_BUILD(cityBuildFortress)
REGISTER_BUILD(cityBuildCollege)
REGISTER_BUILD(cityBuildEmbassy)
REGISTER_BUILD(cityBuildDepot)
REGISTER_BUILD(cityBuildIronMine)
REGISTER_BUILD(cityBuildHuoChuang)

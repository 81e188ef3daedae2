#include "state/wars/intetiorCtrl.h"

#include "app/common/text/i18n.h"
#include "app/records/city.h"
#include "app/records/serverTime.h"
#include "engine/store/table.h"
#include "state/kingdom/cheats.h"

namespace {
struct Tricks {
    static constexpr std::string_view name = "tricks";
    std::map<int, TrickData> played;
    KEPT(played)
};

const Cheat playTrick("trick", "TYPE", "a foreign king plays that trick on the player's kingdom", [](Realm& realm, int type) -> ErrCode {
    if (!std::ranges::count(intetiorRead::getTrickSkillTable(), type, &intetiorRead::Trick::type)) return Cheat::misused;
    realm.player<Tricks>().played[type].began = realm.now();
    realm.post(MESSAGE_MAINCITYVIEW_CITYBUFF_ADD{});
    return Cheat::done;
});
}  // namespace

void intetiorRead::Trick::read(const engine::Cells& cells) {
    cells("type", type), cells("icon", icon), cells("name", name), cells("des", des), cells("time", time);
}

const std::vector<intetiorRead::Trick>& intetiorRead::getTrickSkillTable() {
    static const engine::Table<Trick> tricks("tricks");
    return tricks.rows();
}

bool intetiorCtrl::isSelfInTrick(int type) const { return getTrickData().contains(type); }
const std::map<int, TrickData>& intetiorCtrl::getTrickData() const { return player<Tricks>().played; }

int64_t intetiorTrickSkill::getSkillEffectTime() const { return std::max<int64_t>(0, data_.began + trick_->time - serverTime()); }
std::string intetiorTrickSkill::getSkillName() const { return i18n(trick_->name); }
std::string intetiorTrickSkill::getSkillBuffDes() const { return i18n(trick_->des); }

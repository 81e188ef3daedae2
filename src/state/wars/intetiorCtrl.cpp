#include "state/wars/intetiorCtrl.h"

#include "base/constants/buffDef.h"
#include "base/lists.h"
#include "base/records/city.h"
#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "state/developer/cheats.h"
#include "state/kingdom/effects.h"

namespace {
struct Tricks {
    static constexpr std::string_view name = "tricks";
    std::map<int, TrickData> played;
    KEPT(played)
};

const EffectSource trickery([](const Realm& realm, Uid lord, EffectSum& sum) {
    const auto& played = realm.read<Tricks>(lord).played;
    for (const auto& trick : intetiorRead::getTrickSkillTable())
        if (const auto found = played.find(trick.type); found != played.end() && found->second.began + trick.time > realm.now())
            sum.add(gBuffSource::PARLIAMENT, trick.effect, trick.value);
});
const LordEvent trickEnds("trickEnds",
                          [](Realm& realm, Uid lord, int64_t) { realm.postTo(lord, MESSAGE_MAINCITYVIEW_CITYBUFF_DISAPPEAR{}); });

const Cheat playTrick("trick", "TYPE", "a foreign king plays that trick on the player's kingdom", [](Realm& realm, int type) -> ErrCode {
    const auto& tricks = intetiorRead::getTrickSkillTable();
    const auto* trick = findIn(tricks, type, &intetiorRead::Trick::type);
    if (!trick) return Cheat::misused;
    realm.player<Tricks>().played[type].began = realm.now();
    trickEnds.at(realm, realm.now() + trick->time, realm.uid(), type);
    realm.post(MESSAGE_MAINCITYVIEW_CITYBUFF_ADD{});
    return Cheat::done;
});
}  // namespace

const std::vector<intetiorRead::Trick>& intetiorRead::getTrickSkillTable() {
    static const engine::Table<Trick> tricks("tricks");
    return tricks.rows();
}

bool intetiorCtrl::isSelfInTrick(int type) const { return getTrickData().contains(type); }
const std::map<int, TrickData>& intetiorCtrl::getTrickData() const { return player<Tricks>().played; }

int64_t intetiorTrickSkill::getSkillEffectTime() const { return std::max<int64_t>(0, data_.began + trick_.time - serverTime()); }
std::string intetiorTrickSkill::getSkillName() const { return i18n(trick_.name); }
std::string intetiorTrickSkill::getSkillBuffDes() const { return i18n(trick_.des); }

#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/store/columns.h"
#include "engine/store/kept.h"
#include "state/ctrl.h"

/// A trick by which one kingdom harms another: how it is called and how long it works.
namespace intetiorRead {
struct Trick {
    int type = 0;
    std::string icon, name, des;    // the last two are keys
    int64_t time = 0;               // s
    int64_t effect = 0, value = 0;  // gBuffEffect, per mille

    COLUMNS(type, icon, name, des, time, effect, value)
};
const std::vector<Trick>& getTrickSkillTable();
}  // namespace intetiorRead

/// When a trick was played on the player's kingdom.
struct TrickData {
    int64_t began = 0;
    KEPT(began)
};

/// The tricks of kings. Nobody plays any yet: a cheat does.
class intetiorCtrl : public Ctrl {
public:
    bool isSelfInTrick(int type) const;  // it concerns him
    const std::map<int, TrickData>& getTrickData() const;
};

/// One of them as the city's boosts show it.
class intetiorTrickSkill {
public:
    explicit intetiorTrickSkill(const intetiorRead::Trick& trick) : trick_(trick) {}
    void setSkillPolicyData(const TrickData& data) { data_ = data; }
    bool isSkillEffect() const { return getSkillEffectTime() > 0; }
    int64_t getSkillEffectTime() const;  // s left
    int64_t getSkillTotalTime() const { return trick_.time; }
    std::string getSkillName() const;
    std::string getSkillIcon() const { return trick_.icon; }
    std::string getSkillBuffDes() const;

private:
    intetiorRead::Trick trick_;
    TrickData data_;
};

#pragma once
#include <variant>

#include "base/records/city.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

namespace engine {
class ScrollView;
}

// Kinds of requirements.
inline constexpr int BUILD_CONDITION_TYPE_BUILD = 1,  // another building's level
    BUILD_CONDITION_TYPE_RES = 2, BUILD_CONDITION_TYPE_TOOL = 3,
                     BUILD_CONDITION_TYPE_TIME = 4,  // somebody is busy
    BUILD_CONDITION_TYPE_WE = 5,                     // war emblems
    BUILD_CONDITION_TYPE_STAR = 6,                   // another building's stars
    BUILD_CONDITION_TYPE_ITEM = 7,                   // amber and star stone
    BUILD_CONDITION_TYPE_NEBULATOWER = 8;

/// One entry of a Requirement.
struct BuildNeed {
    using Entry =
        std::variant<Requirement::Resource, Requirement::Tool, Requirement::Building, Requirement::Star, Requirement::NebulaTower, Queue>;
    int singleType = 0;
    Entry singleData;

    template <class T>
    const T& as() const {
        return std::get<T>(singleData);
    }
    bool isMet() const;
};
using BuildNeeds = std::vector<BuildNeed>;
template <class List>
void addNeeds(BuildNeeds& needs, int kind, const List& entries) {
    for (const auto& entry : entries) needs.push_back({kind, entry});
}

/// A requirement as a row: what it is, whether it is met, and else a button that leads to where it can be.
class buildCreateSingle : public baseView {
public:
    using Handler = engine::Fn<const BuildNeed&>;
    static constexpr float height = 50;

    explicit buildCreateSingle(engine::Body body = "buildCreateSingle");
    void initData(BuildNeed need);
    /// Hears a tap on the button, and that somebody is no longer busy.
    void setBtnCallBcak(Handler handler) { handler_ = std::move(handler); }
    const BuildNeed& need() const { return need_; }
    bool getIsMet() const { return isMet_; }
    void isConditionMet(bool met);
    engine::Button& btnJump = child<engine::Button>("Button_jump");

private:
    void showAmount(std::string text, int64_t original, int64_t now);
    void showTool(const Requirement::Tool& tool);
    void showLevel(const Requirement::Building& building);
    void showStar(const Requirement::Star& star);
    void showQueue(const Queue& queue);
    void showCountdown(const std::string& work, const std::string& time);
    void setIcon(std::string_view frame);

    BuildNeed need_;
    bool isMet_ = false;
    Handler handler_;
    uint64_t timer_ = 0;
    engine::Image& icon_ = child<engine::Image>("Image_icon");
    engine::Text& text_ = child<engine::Text>("Text_des");
    engine::Text& before_ = child<engine::Text>("Text_before");  // the amount that an offer lowers
    engine::Image& state_ = child<engine::Image>("Image_state");
};

/// Fills a list with such rows, from its top.
std::vector<engine::Ref<buildCreateSingle>> listNeeds(engine::ScrollView& list, const BuildNeeds& needs,
                                                      const buildCreateSingle::Handler& handler);

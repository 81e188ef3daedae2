#pragma once
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

class commonPopBox;

/// What is still missing, and where to get it.
class commonConditionalLimitBox : public touchBaseView {
public:
    /// Something that must hold before something else unlocks.
    struct Condition {
        struct Comparison {
            double val1 = 0, val2 = 0;
            std::string cType;
        };  // > < == >= <= ~=

        std::string icon, content;
        std::vector<Comparison> andCmpTbl;  // all of them
        std::vector<Comparison> orCmpTbl;   // else one of them
        std::optional<bool> isReach;        // else this; without any of the three it holds
        std::string btnTitle;               // with btnFun: leads to where it can be met
        engine::Fn<> btnFun;
    };

    commonConditionalLimitBox();
    void open(const engine::Value& record) override;
    void setTitle(std::string_view text);
    void hideTitle();  // before initData
    /// A tap on a line's picture leads there too.
    void setImageTouchEnable(bool enable) { pictureLeads_ = enable; }
    void initData(const std::vector<Condition>& infoList);

    static bool valueCmp(double val1, double val2, std::string_view cType);
    /// The places of those that aren't met, from 0; one that fails in several comparisons stands there for each.
    static std::vector<size_t> judgeData(const std::vector<Condition>& infoList);

private:
    engine::Ref<engine::Node> makeRow(const Condition& condition, bool isMet) const;

    bool pictureLeads_ = false, hasTitle_ = true;
    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_unlock");
    engine::Node& template_ = child("Image_single");
};

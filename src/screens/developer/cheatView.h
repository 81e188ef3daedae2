#pragma once
#include <optional>

#include "base/records/ids.h"
#include "engine/list/scrollView.h"
#include "ui/basePanel.h"

class commonFramTitle;

/// The console of testers and developers: grants, cheats, and a grid of actions (cheatAction.h). Only a developer build shows it. Its words
/// are Chinese in every language.
class cheatView : public basePanel {
public:
    explicit cheatView(engine::Body body = "cheatView");
    void onMessageListener() override;
    void onExitPanel() override;

    /// A field to type in beside a picture.
    struct Input {
        engine::Node& node;
        engine::Image& image;
        engine::EditBox& textField;

        void setItemID(ItemId id) { node.tag = id; }
        ItemId itemId() const { return node.tag; }
        void setImg(std::string_view frame) { image.setFrame(frame); }
        void setTextField(std::string_view placeholder);
        void setString(std::string_view text) { textField.setText(text); }
    };

    /// Small forms slide in over the console. Meanwhile nothing else in it can be touched.
    bool isShowTQ = false, isShowEquip = false, isShowChangeUser = false, isShowUpdate = false;  // who has opened one
    engine::Node &panel_TQ = child("Panel_TQ"), &panel_changeUser = child("Panel_changeUser"), &panel_update = child("Panel_update");
    /// In, or out again when this opener's is in.
    void toggleForm(engine::Node& form, bool& isShow);
    /// The same for one of the two that are empty but for their buttons. Whoever opens it puts his own controls there, around the middle
    /// of the place; those of the last opener are gone.
    struct Form {
        std::string_view title;  // of the button
        engine::Fn<engine::Node&> furnish, act;
        float height = 190;
    };
    void toggleForm(engine::Node& form, bool& isShow, const Form& wanted);

    /// The form of one line takes two numbers. It stays open, so that one may send again.
    struct LineForm {
        std::string_view first, second;  // what to type
        std::string_view title;          // of the button
        engine::Fn<const std::string&, const std::string&> act;
    };
    void toggleLineForm(bool& isShow, const LineForm& form);

    int testIndex = 6;  // of the main interface's buttons so many show in the next test of them
    /// Until another panel comes or goes after this one.
    void hideMainUI();

protected:
    bool judgeShowPanelPower() const override;
    void fitToScreen() override;

private:
    Input getCommonInput(engine::Vec2 at);
    engine::Button& getCommonBtn(std::string_view name, engine::Vec2 at, engine::Fn<> handle);
    void endRow(float height);
    float heightAt(float below) const { return scroll_.contentSize().h - totalHeight_ - below; }
    void addFirstPanel();
    void addPyramidPanel();
    void addThirdPanel();
    void addBtnPanle();
    void setScrollChildrenTouchEnable(bool isEnable) { shield_.setVisible(!isEnable); }

    void grant(const Input& count);
    void btnInPyramidClick(const Input& kingdom);
    void sendCommand(const std::string& command, const std::string& param);
    void local_jcjdwz(const std::string& param);
    void local_djhd(const std::string& param);

    bool hidesMainUI_ = false;
    float totalHeight_ = 0;  // used from the top of the content
    commonFramTitle& title_ = widget<commonFramTitle>("Top_CCS_commonFramTitle_cheatview");
    engine::ScrollView& scroll_ = child<engine::ScrollView>("Top_Size_ScrollView_cheat");
    engine::Node& shield_ = child("Top_Size_Node_shield");
    engine::Node& inputTemplate_ = child("Node_single_input");
    engine::Button& buttonTemplate_ = child<engine::Button>("Button_common");
    engine::Node& lineTemplate_ = child("single_Image_line");
};

/// A whole number, perhaps below 0; nothing for any other text.
std::optional<int64_t> typedNumber(std::string_view text);

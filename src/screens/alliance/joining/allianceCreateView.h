#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class changeAllianceLanguageSingle;

/// Pop-up in which the player founds an alliance.
class allianceCreateView : public touchBaseView {
public:
    allianceCreateView();
    void onMessageListener() override;

private:
    /// An input with the line that counts its free letters, or says what is wrong with it.
    struct Field {
        engine::EditBox& box;
        engine::Text& counter;
        engine::Image* mark;  // the slogan has none
        int most;
        void showCount() const;
        void showVerdict(ErrCode err, std::string_view textKey) const;
    };

    void listenTo(const Field& field);
    void initScroll();
    void updateCreateBtnTouchEnable();
    void create();
    void allianceInputErr(ErrCode err);
    void createSuccess(const std::string& name);

    std::optional<int> ownLanguage_;
    changeAllianceLanguageSingle* curLanguage_ = nullptr;
    const Field name_, abbr_, slogan_;
    engine::Button& create_ = child<engine::Button>("Button_create");
    engine::Node& condition_ = child("Node_condition");
};

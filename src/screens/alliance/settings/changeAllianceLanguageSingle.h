#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A check box with a language's name. It only reports; its holder says what a choice means. It hangs from above its box.
class changeAllianceLanguageSingle : public baseView {
public:
    static constexpr float columnsApart = 275;
    using Handler = engine::Fn<changeAllianceLanguageSingle&, int, bool>;  // the language; ticked or unticked

    explicit changeAllianceLanguageSingle(engine::Body body = "changeAllianceLanguageSingle");
    void initData(int lid);
    /// Reports nothing. A ticked box takes no touch until allowUntick().
    void setCheck(bool isCheck);
    void allowUntick();
    void setHandle(Handler handle) { handle_ = std::move(handle); }
    int languageID() const { return languageID_; }

    /// The language menu in two columns, in reading order, as children of `holder`.
    struct Grid {
        engine::Vec2 first;  // as Arabic reads
        float rowsApart = 65, width = 550;
    };
    static std::vector<changeAllianceLanguageSingle*> addGrid(engine::Node& holder, const Grid& grid, const Handler& handle);
    static int rowsOfGrid();

private:
    int languageID_ = 0;
    Handler handle_;
    engine::CheckBox& btnCheck_ = child<engine::CheckBox>("CheckBox_language");
    engine::Text& name_ = child<engine::Text>("Text_language");
};

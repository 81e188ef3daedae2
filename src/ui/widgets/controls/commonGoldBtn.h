#pragma once
#include "base/records/ids.h"
#include "engine/input/phase.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonRedPoint;

/// A button that says what it costs: a title, and a row with a picture and an amount. It only shows the price and hands on touches;
/// whether the player can pay is asked by the screen.
class commonGoldBtn : public baseView {
public:
    enum Show { normal = 0, gold = 1, resource = 2 };  // only a title; title and price; the price alone
    struct Param {
        std::string text;                  // the title without a price
        std::optional<std::string> title;  // with one; default: finish at once
        int64_t gold = 0;                  // the amount
        std::string icon;
        ItemId id = 0;            // price in items
        bool have = false;        // shows how many the player has, too
        bool checkColor = false;  // red when they are too few
        double time = 0;          // seconds to count down
        std::function<std::string(const std::string& time, double left)> timeLast;
        engine::Fn<> timeEndListener;
    };

    /// What tells the forms apart.
    struct Form {
        const char *layout, *button;
        std::string_view skin;  // of its frames: btn_green_SKIN_01.png
        float rowBelowTop;
        engine::Vec2 badge;     // from the middle
        std::string_view icon;  // default of a price in gold; none: it stays
        engine::Colour price;   // usual colour
    };

    void onMessageListener() override;
    void initData(Param param, int show = gold);
    void initData() { initData(Param{}); }
    void initView(const Param& param);
    void setShowType(int show) { btnType_ = show; }  // from the next initView() on

    void setGoldText(int64_t amount);
    void setGoldText(std::string_view text);  // has a value only when it is a number
    int64_t getGoldValue() const { return amount_; }
    void setTextGoldColor(engine::Colour colour);
    void setIconTexture(std::string_view frame = "icon_small_gold.png") { icon_.setFrame(frame); }
    void setIconScale(float scale) { icon_.setScale(scale); }
    void setInterval(float interval) { interval_ = interval; }  // in the price's row, from its next change on

    /// "Free" for nothing; red while the player has less.
    void showPrice(int64_t gold);
    /// Red while the player has less gold than that.
    void checkEnoughGold(int64_t needGold);
    void setEnouhGold(bool enough);  // for a screen that compares by itself

    void setTitleStr(std::string_view text) { title_.setText(text); }
    const std::string& getTitleStr() const { return title_.text(); }
    void setTitleFontSize(float size = 18);
    void setTitleSize(engine::Size box);
    void setAmberCollegeVisible(bool isAmberLack);  // the title alone, in the middle

    void setColor(int colour);  // gBtnColorDef
    void changeToNormal() { changeTo({216, 72}); }
    void changeToSmall() { changeTo({156, 66}); }
    void setBtnSize(engine::Size size);
    void setRedPoint(bool on);

    /// Every touch of the button; both set the same handler. For taps alone: getBtnInstance().onClick().
    void setHandle(engine::Fn<engine::Button&, engine::Phase> handle);
    void addTouchEventListener(engine::Fn<engine::Button&, engine::Phase> handle) { setHandle(std::move(handle)); }
    engine::Button& getBtnInstance() const { return button_; }
    void setTouchEnabled(bool enabled) { button_.setEnabled(enabled); }
    void setBright(bool bright) { button_.setBright(bright); }

protected:
    commonGoldBtn(engine::Body body, const Form& form);
    /// The form's own way to show a price, numbered 3.
    virtual void showOwn(const Param& param) = 0;
    void showAmount(std::string_view text);

    const Form& form_;
    engine::Button& button_;
    engine::Text& title_ = child<engine::Text>("Text_title");
    engine::Node& row_ = child("Node_gold");
    engine::Text& gold_ = child<engine::Text>("Text_gold");
    engine::Image& icon_ = child<engine::Image>("icon");
    engine::Colour valueColour_;

private:
    void resize(engine::Size size);
    void changeTo(engine::Size size);
    void load(std::string_view skin);

    int btnType_ = normal, colour_;
    int64_t amount_ = 0;
    std::optional<int64_t> neededGold_;  // which the button compares with what the player has
    float interval_ = 10;
    commonRedPoint* badge_ = nullptr;
};

#pragma once
#include "engine/list/scrollView.h"
#include "screens/city/construction/buildCreateSingle.h"
#include "state/city/buildMoreInfoRead.h"
#include "ui/basePanel.h"

class commonGoldNormalBtn;
class commonPromptBox;
struct MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK;
struct WholeCosts;

/// Common to the panels that begin work in the city: a list of what it needs, its time, and two buttons, of which one begins it and the
/// other finishes it at once.
class buildWorkPanel : public basePanel {
public:
    struct Subject {
        int64_t bid = 0, iid = 0, index = 0;
    };  // index: of its site
    /// What hinders the work most.
    enum Status { CAN_BUILD, CANT_BY_BUILD, CANT_BY_BUILDER, CANT_BY_RES, CANT_BY_TOOL, NEED_BUY_BUILDER };

    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;

protected:
    explicit buildWorkPanel(engine::Body body);
    void fitToScreen() override;

    // --- What the kinds of work differ in

    struct Wording {
        std::string_view begin, atOnce, askAtOnce;
        int topUp;
        bool canStopAsking = false;
    };  // text keys; a RESBUYVIEW_TYPE
    virtual Wording wording() const = 0;
    virtual std::optional<Requirement> readNeeds() const = 0;  // none: there is no such work any more
    virtual BuildNeeds rowsOf(const Requirement& needs) const = 0;
    virtual Status statusOf(const BuildNeeds& rows) const = 0;
    virtual void showSubject() = 0;
    virtual int64_t freeTime() const { return -1; }  // s, up to which it is finished free
    virtual ErrCode check(int mode) const = 0;
    virtual void send(int mode) = 0;
    virtual bool goesOn() const = 0;                                         // there is more of the same to do when this is done
    virtual void beforeWork(bool /*atOnce*/, engine::Fn<> then) { then(); }  // the place for questions
    virtual std::string busyTip() const = 0;
    virtual void scrollSingleCallBack(const BuildNeed& need);  // a row's button

    // --- What they share

    void begin(const Subject& subject);
    void resUpdate();    // reads and shows everything anew
    void refreshSoon();  // once for all that changes in one step
    template <class... M>
    void refreshOn() {
        (VeskDAddMessage<M>(this, [this](auto&) { refreshSoon(); }), ...);
    }
    virtual void btnUpCallBack();
    virtual void workEnded(const MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK&) { refreshSoon(); }
    /// One of these kinds is not met.
    static bool lacks(const BuildNeeds& rows, std::initializer_list<int> kinds);
    void work(int mode);
    void speedUp(const Queue& queue);
    void closeAll();            // with the panels below
    void leaveTo(int64_t bid);  // closes all, and points at the building or at a site for it
    void runActClose();         // in a moment
    /// What a level or star brings, a line for each value and one for its gain.
    static void initUpgradeDes(engine::Text& text, const std::vector<buildMoreInfoRead::GainRow>& gains);
    /// Calls it on a yes, if this panel is still there.
    engine::Fn<int, commonPromptBox&> onYes(engine::Fn<> then);

    Subject subject_;
    Requirement needs_;
    BuildNeeds rows_;
    std::vector<engine::Ref<buildCreateSingle>> tableScrollSingles;
    Status buildType = CAN_BUILD;
    bool isFree = false, isEnough = false;
    bool isSkip = false;  // went on to another building: the camera stays there
    engine::Button& btnUp_ = child<engine::Button>("Button_up");
    commonGoldNormalBtn& btnUpNow_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_upNow");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& lucky_ = child<engine::Text>("Text_luckyDay");
    engine::Text& freeTip_ = child<engine::Text>("Text_freeTip");

private:
    void updateView();
    void setFlagSizeDes();
    void nameRows();
    void initScroll();
    float listHeight() const;
    void showButtons();
    void setBuildBtnTouchEnable(bool enabled);
    void setBtnUpNowState(bool enabled);
    void pointAtNext(bool enabled);
    void updateLuckyBless();
    void openLuckyTime(int discount, bool stars);
    void beginWork();
    void btnUpNowCallBack();
    void askForGold();
    void upgradeNow();
    bool emblemsSuffice() const;
    void topUp();
    WholeCosts wholeCosts() const;
    void resBuyCallBack();
    void offerBuilder(int mode);
    void LightBlink();
    bool isUnderWay() const;
    void accepted();
    void stopWaiting();
    const engine::Node* wayToUnmet() const;
    void showUnmet();
    void showFingerClick(std::function<const engine::Node*()> target, int times);

    std::optional<int> waitsFor_;  // the OPERATE_MODE that was asked for
    std::optional<int> resumes_;   // the one that begins when the second builder has come
    engine::Ref<engine::Node> hand_;
    bool isShowFinger = false;  // it has pointed at what is lacking
    bool haveFreeMild = false;  // it points at what is free
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_up");
    const float room_ = list_.size().h;                           // for the list, at most
    engine::Image& light_ = child<engine::Image>("Image_light");  // over the row that is pointed out
    engine::Text& time_ = child<engine::Text>("Text_upTime");
};

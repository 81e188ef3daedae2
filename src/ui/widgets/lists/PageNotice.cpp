#include "ui/widgets/lists/PageNotice.h"

#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/mirroring.h"

static constexpr float heightNotice = 52, heightEnableNotice = 55, paddingXLoadingSprite = 25, aboveTheFirst = 10;

PageNotice::PageNotice(engine::VirtualList& list, engine::Text& notice, engine::Fn<> requestPage, Pull pull)
    : list_(list),
      labelNotice_(notice),
      requestPage_(std::move(requestPage)),
      pull_(pull),
      loadingSprite_(engine::create<engine::Sprite>()) {
    constexpr float noticeY = 13, spinnerWidth = 25;
    list.setPadding(aboveTheFirst, heightNotice);
    list.content().add(notice.detach(), 1);
    notice.setAnchor({0.5f, 0});
    notice.setPosition({list.size().w / 2, noticeY});
    loadingSprite_->name = "loadingSprite";
    loadingSprite_->setFrame("loading1");
    loadingSprite_->setScale(spinnerWidth / std::max(1.f, loadingSprite_->size().w));
    loadingSprite_->setVisible(false);
    list.content().add(loadingSprite_, 1);
    list.onMoved([this] { heed(); });
    list.onBounced([this](engine::ScrollView::Edge edge) {
        if (edge != engine::ScrollView::Edge::Bottom || !std::exchange(fromLoadText_, false)) return;
        requestMore();
        sayWhetherMore();
    });
}

void PageNotice::answered(bool hasMore) {
    hasMore_ = hasMore;
    hideLoadingSprite();
    sayWhetherMore();
}

void PageNotice::heed() {
    const bool isOnce = pull_ == Pull::Once, isFar = list_.offset().y > heightEnableNotice;
    const bool arms = isOnce ? isFar || fromLoadText_ : isFar && hasMore_ != false;
    if (!list_.isDragged() || arms == fromLoadText_) return;
    fromLoadText_ = arms;
    if (arms) say("common_text_084");
    else sayWhetherMore();
    if (isOnce) return;
    if (arms || page_.isOpen()) showLoadingSprite();
    else hideLoadingSprite();
}

void PageNotice::requestMore() {
    if (hasMore_ == false || page_.isOpen()) return;
    page_.ask(requestPage_, [this](bool) { hideLoadingSprite(); });
    if (page_.isOpen()) showLoadingSprite();
}

void PageNotice::say(const char* key) {
    labelNotice_.setText(i18n(key));
    const engine::Size words = labelNotice_.drawnSize();
    const float beside = words.w / 2 + paddingXLoadingSprite;
    loadingSprite_->setPosition({labelNotice_.position().x + (VeskDFIsRA() ? beside : -beside), labelNotice_.position().y + words.h / 2});
}

void PageNotice::sayWhetherMore() { say(hasMore_ == false ? "common_text_085" : "common_text_089"); }

void PageNotice::showLoadingSprite() {
    loadingSprite_->stopActions();
    loadingSprite_->setVisible(true);
    loadingSprite_->run(engine::forever(engine::rotateBy(1, 360)));
}

void PageNotice::hideLoadingSprite() {
    loadingSprite_->stopActions();
    loadingSprite_->setVisible(false);
}

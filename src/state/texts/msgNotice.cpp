#include "state/texts/msgNotice.h"

#include "app/text/i18n.h"

std::string msgNotice::getTipCode(ErrCode err) {
    const std::string own = "err_text_" + std::to_string(err);
    return hasText(own) ? own : "err_text_other";
}

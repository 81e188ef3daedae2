#include "app/common/links.h"

#include <gtest/gtest.h>

#include "app/constdef/edition.h"

TEST(LinksDefinitions, InvitationsKeepTheirParametersApart) {
    const std::string url = VeskGetGameShareUrl({.urlType = "castle", .inviteCode = "a1", .nickName = "A&B =", .platform = "COPY", .params = {{"lv", "5&x=1"}}});
    EXPECT_NE(url.find("?type=castle&code=a1&name=A%26B%20%3D&from=COPY&"), url.npos) << url;
    EXPECT_TRUE(url.ends_with(IsArClient() ? "&channel=ar&lv=5%26x%3D1" : "&channel=en&lv=5%26x%3D1")) << url;
    EXPECT_TRUE(VeskDGetNoticeURL().ends_with(IsArClient() ? "/yulnotice/index.php" : "/wibnotice/index.php"));
}

#pragma once
#include <functional>
#include <string>

/// What has happened by itself. He reads such news one by one: `take` gives the words when their turn has come, and none if there is nothing
/// to tell any more. What befell his own city and troops comes first and stays longest. What happens just now may stand beside the last one.
struct MESSAGE_MAINSCEN_NEWS {
    std::function<std::string()> take;
    bool isOfHisOwn = false, isOfNow = false;
};

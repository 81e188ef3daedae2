#pragma once
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/object/fn.h"
#include "engine/object/value.h"

namespace engine {
struct HttpReply;
}

// The web services beside the game server. Answers come in later steps, after 30 seconds as a failure.

struct HttpOptions {
    using Form = std::vector<std::pair<std::string, std::string>>;
    std::string method = "GET";
    std::variant<std::string, Form> postData;          // a whole body, or the fields of a form; not with GET
    engine::Fn<const engine::HttpReply&> errCallBack;  // the status that was refused, or why nothing came
};
/// Hands on what the answer says; nothing when it is no JSON.
void VeskDHttpRequest(engine::Fn<const engine::Value&> callBack, std::string url, HttpOptions options = {});
/// Hands on the text, without the space around it.
void VeskDHttpRequestText(engine::Fn<const std::string&> callBack, std::string url, HttpOptions options = {});

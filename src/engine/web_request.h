// Asks web services. No frame waits for them: the answer comes in a later one.
#pragma once

#include "engine/callback.h"

#include <string>
#include <utility>
#include <vector>

class WebRequest {
public:
    using Query = std::vector<std::pair<std::string, std::string>>;
    struct Answer {
        bool isSuccess = false;
        std::string text;       // or why there is none
        bool isOffline = false; // there is no network that leads to the service
    };

    // GET "http://host/path", with the query's values encoded and in this order. Answers once, also when the service
    // is silent or says too much, unless the operation's owner is gone by then.
    static void Get(const std::string& address, const Query& query, Callback<void(const Answer&)> answer);
};

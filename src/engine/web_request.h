// HTTP requests to web services. A request never blocks: its answer arrives in a later frame.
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
        std::string text;       // the response, or the reason for the failure
        bool isOffline = false; // the request failed because there seems to be no internet connection
    };

    // Sends a GET request to an address such as "http://host/path". The values of `query` are URL-encoded here. Calls
    // `answer` exactly once, unless its owner has been destroyed. A response that takes more than 10 seconds or is
    // longer than 1 MB counts as a failure.
    static void Get(const std::string& address, const Query& query, Callback<void(const Answer&)> answer);
};

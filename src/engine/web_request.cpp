/*
 * Runs HTTP requests on the game's own thread with one curl multi handle. Get stores a Task under
 * its curl handle and hooks Work into the frame loop. Work lets curl transfer what is ready and
 * hands completed requests to Finish, which frees the handle and calls back. Once no task is left,
 * Work unhooks itself.
 */
#include "engine/web_request.h"

#include "engine/frame_loop.h"

#include <curl/curl.h>

#include <cerrno>
#include <map>
#include <memory>

namespace {
constexpr long timeout = 10'000;               // milliseconds
constexpr std::size_t longestAnswer = 1 << 20; // bytes

// Receive gets a plain pointer to this, so it must stay in place until curl has let go of the
// request.
struct Task {
    Callback<void(const WebRequest::Answer&)> answer;
    std::string text;
};

CURLM* All()
{
    // The comma makes curl's global setup run before the first handle exists.
    static CURLM* const all = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
    return all;
}

std::map<CURL*, std::unique_ptr<Task>>& Tasks()
{
    static std::map<CURL*, std::unique_ptr<Task>> tasks;
    return tasks;
}

// Called for each part of a response. A return value other than `count` aborts the request.
std::size_t Receive(const char* bytes, std::size_t, std::size_t count, void* target)
{
    std::string& text = static_cast<Task*>(target)->text;
    // Curl then ends the request with a write error, which Finish reports as a failure.
    if (text.size() + count > longestAnswer) return 0;
    text.append(bytes, count);
    return count;
}

std::string Encode(const std::string& text)
{
    char* encoded = curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size()));
    const std::string result = encoded ? encoded : "";
    curl_free(encoded);
    return result;
}

void Finish(CURL* request, CURLcode result)
{
    long status = 0, problem = 0;
    curl_easy_getinfo(request, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(request, CURLINFO_OS_ERRNO, &problem);
    curl_multi_remove_handle(All(), request);
    curl_easy_cleanup(request);
    // The task leaves the map before the callback runs, because the callback may call Get, which
    // adds to the map and might receive the same handle address again.
    const std::unique_ptr<Task> task = std::move(Tasks().extract(request).mapped());
    WebRequest::Answer answer{result == CURLE_OK && status >= 200 && status < 300, std::move(task->text)};
    // A status such as 404 is no error for curl, so the number itself becomes the text.
    if (!answer.isSuccess) answer.text = result == CURLE_OK ? std::to_string(status) : curl_easy_strerror(result);
    answer.isOffline = result == CURLE_COULDNT_RESOLVE_HOST ||
                       (result == CURLE_COULDNT_CONNECT && (problem == ENETUNREACH || problem == EHOSTUNREACH));
    if (task->answer) task->answer(answer);
}

// Called in each frame while there are unfinished requests.
void Work()
{
    int running = 0, left = 0;
    curl_multi_perform(All(), &running);
    // The handle and the result are read before Finish removes the handle, which makes the message
    // invalid.
    while (const CURLMsg* message = curl_multi_info_read(All(), &left))
        if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
    if (Tasks().empty()) FrameLoop::onInput.Remove(&Work);
}
}

void WebRequest::Get(const std::string& address, const Query& query, Callback<void(const Answer&)> answer)
{
    std::string url = address;
    char separator = '?';
    for (const auto& [key, value] : query) {
        // Keys are added as they are and must already suit a URL. {a, "1 2"} and {b, "3"} give
        // "?a=1%202&b=3".
        url += separator + key + "=" + Encode(value);
        separator = '&';
    }
    // Must come before curl_easy_init, as it does the global setup.
    CURLM* const all = All();
    CURL* request = curl_easy_init();
    auto& task = Tasks()[request] = std::make_unique<Task>(Task{std::move(answer), {}});
    curl_easy_setopt(request, CURLOPT_URL, url.c_str());
    curl_easy_setopt(request, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(request, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(request, CURLOPT_TIMEOUT_MS, timeout);
    curl_easy_setopt(request, CURLOPT_WRITEFUNCTION, &Receive);
    curl_easy_setopt(request, CURLOPT_WRITEDATA, task.get());
    curl_multi_add_handle(all, request);
    FrameLoop::onInput.AddOnce(&Work);
}

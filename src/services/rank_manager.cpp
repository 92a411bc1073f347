/*
 * Turns each ranking call into one web request through Ask(), which adds the game's number and,
 * where required, the device's identity. The answer comes back through a lambda that checks it,
 * converts it with ToNumber() or ReadBoard() and hands the result to the caller's callback, if
 * there is one. A name that the ranking confirms is also kept in UserName, which outlives the
 * call.
 */
#include "services/rank_manager.h"

#include "core/type_parsing.h"
#include "engine/json.h"
#include "engine/log.h"
#include "services/pavo_sdk.h"
#include "services/web_services.h"

#include <memory>

namespace {
using Response = std::optional<NetJsonResponse>;

int ToNumber(const std::string& text)
{
    // This 0 is the result if ReadValue() stores no number.
    int number = 0;
    ReadValue(text, number);
    return number;
}

// Returns the owner of all requests. It is never destroyed, so UserName is updated even if the caller no longer exists.
const Object& Owner()
{
    static const Object owner;
    return owner;
}

// Sends a request and calls `take` with the response. If nothing can be sent, immediately calls `take` with
// `nullopt`.
template <class Take>
void Ask(const std::string& operation, WebRequest::Query query, bool needsDevice, Take take)
{
    const std::string& host = WebServices::Find().ranking;
    const std::string device = PavoSDK::GetUnicode();
    if (host.empty() || (needsDevice && device.empty())) return take(Response());
    if (needsDevice) query.insert(query.begin(), {"idfa", device});
    query.insert(query.begin(), {"gameid", PavoSDK::GetGameId()});
    WebRequest::Get(host + "/api/rank/" + operation, query,
                    {&Owner(), [take](const WebRequest::Answer& answer) {
                         // The lambda holds its own copy of take, so nothing local to Ask() has to
                         // outlive the call.
                         const Response response = NetJsonResponse::Read(answer);
                         // An answer that reports an error is logged but still passed on. Each
                         // take that uses the response's content as a success must therefore test
                         // isSuccess() as well as nullopt.
                         if (response && !response->isSuccess())
                             Log::Error("The ranking on the web: " + response->errstr);
                         take(response);
                     }});
}

ResponseQueryRank ReadBoard(const std::string& text)
{
    ResponseQueryRank board;
    // Text that isn't a JSON object becomes an empty map, and operator[] yields an empty string
    // for a missing key. An unreadable element of the list thus still adds a line, one without a
    // name.
    auto info = ReadJsonObject(text).value_or(std::map<std::string, std::string>());
    board.recordid = ToNumber(info["recordid"]);
    for (const std::string& element : ReadJsonList(info["recordarray"])) {
        auto line = ReadJsonObject(element).value_or(std::map<std::string, std::string>());
        board.recordarray.push_back({ToNumber(line["rank"]), line["username"], line["recordvalue"]});
    }
    return board;
}
}

void RankManager::SetBestRecord(int recordId, int recordValue, int orderBy)
{
    // The empty lambda drops the result, so the caller isn't told whether the score was stored.
    Ask("set",
        {{"recordid", std::to_string(recordId)},
         {"recordvalue", std::to_string(recordValue)},
         {"orderby", std::to_string(orderBy)}},
        true, [](const Response&) {});
}

void RankManager::GetUserName(Callback<void(bool)> answer)
{
    Ask("checkuser", {}, true, [answer](const Response& response) {
        const bool isKnown = response && response->isSuccess();
        // Set before the callback runs, so the callback can already read the new name. After a
        // failure the former name stays.
        if (isKnown) UserName = response->info;
        if (answer) answer(isKnown);
    });
}

void RankManager::ModifyUserName(const std::string& newName, Callback<void(bool)> answer)
{
    Ask("username", {{"newname", newName}}, true, [answer, newName](const Response& response) {
        // True means that the ranking has accepted the new name for this player, not that somebody
        // else has it.
        const bool isTaken = response && response->isSuccess();
        if (isTaken) UserName = newName;
        if (answer) answer(isTaken);
    });
}

void RankManager::QueryBestRecord(int recordId, bool isDaily, Callback<void(int)> answer)
{
    Ask(isDaily ? "queryselfdailyrecord" : "queryselfrecord", {{"recordid", std::to_string(recordId)}}, true,
        [answer](const Response& response) {
            // Without a response the caller receives 0, the same number as for a score of 0.
            if (answer) answer(response ? ToNumber(response->info) : 0);
        });
}

void RankManager::QueryRank(int recordId, bool isDaily, Callback<void(bool, const ResponseQueryRank&)> answer,
                            int count, int orderBy)
{
    // The one request here that works without the device's identity, since a board doesn't depend
    // on who asks.
    Ask(isDaily ? "querydailyrecord" : "queryrecord",
        {{"recordid", std::to_string(recordId)},
         {"orderby", std::to_string(orderBy)},
         {"count", std::to_string(count)}},
        false, [answer](const Response& response) {
            const bool isSuccess = response && response->isSuccess();
            if (answer) answer(isSuccess, isSuccess ? ReadBoard(response->info) : ResponseQueryRank());
        });
}

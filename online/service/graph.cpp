/*
 * Answers the requests to a small social network whose people come from one data document. The
 * list of guests, the pictures and the login need no token. A login has the desk issue a token for
 * an owner named "graph:" and the person's id, and every later request is led back from its token
 * to that person. Only then are the profile, the friends and the people to invite handed out.
 */
#include "online/service/graph.h"

#include <algorithm>

#include "engine/basics/numbers.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"
#include "online/service/configuration.h"

namespace Cloud {

using namespace Engine;

namespace {

constexpr int PictureSide = 200;
const std::string owner = "graph:";

// Read at the first call and kept unchanged, so pointers into the list stay good. The document has
// to be a list at its top.
const ValueList& People() {
    static const Value people = ReadServiceData("people");
    return *people.If<ValueList>();
}

const Value* Find(const std::string& id) {
    const auto found =
        std::ranges::find_if(People(), [&](const Value& person) { return person["id"] == Value(id); });
    return found == People().end() ? nullptr : &*found;
}

// It is the presence of a value that counts: even false under "playsNotYet" makes somebody a
// person who doesn't play.
bool Plays(const Value& person) {
    return person["playsNotYet"].IsNull();
}

bool IsGuest(const Value& person) {
    return Plays(person) && person["isFriendOnly"].IsNull();
}

ValueList Guests() {
    ValueList guests;
    std::ranges::copy_if(People(), std::back_inserter(guests), IsGuest);
    return guests;
}

std::string Field(const WebRequest& request, const char* name) {
    const auto found = request.fields.find(name);
    return found == request.fields.end() ? "" : found->second;
}

Value Profile(const Value& person, const std::string& url) {
    return ValueMap{
        {"id", person["id"]},
        {"name", person["name"]},
        {"picture", ValueMap{{"data", ValueMap{{"url", url + "picture/" + person["id"].ToString()},
                                               {"width", PictureSide},
                                               {"height", PictureSide}}}}}};
}

// The id has to be a known one before it becomes part of a file name, so nothing else from the
// request gets into the path.
WebAnswer Picture(const std::string& id) {
    if (!Find(id)) return WebAnswer::Error(404, "nobody has this id");
    auto bytes = ReadWholeFile(Paths::Resources() / "pictures" / ("Images-People-" + id + ".png"));
    return bytes ? WebAnswer{.body = std::move(*bytes), .type = "image/png"}
                 : WebAnswer::Error(404, "there is no picture");
}

}  // namespace

WebAnswer Graph::Answer(const WebRequest& request, const std::string& url, DateTime now) {
    const std::string asked = request.path.empty() ? "" : request.path.front();
    if (asked == "people") return WebAnswer::Json(Guests());
    if (asked == "picture" && request.path.size() == 2) return Picture(request.path[1]);
    if (asked == "login" && request.method == "POST") {
        const std::string person = Field(request, "person");
        const Value* guest = Find(person);
        if (!guest || !IsGuest(*guest)) return WebAnswer::Error(404, "nobody can log in with this id");
        return WebAnswer::Json(desk.Issue(owner + person, now));
    }
    // The prefix keeps these owners apart from others of the same desk. "graph:7" loses its six
    // leading characters and leads to the person "7"; an owner without the prefix is nobody here.
    const std::string who = desk.OwnerOf(request.token, now);
    const Value* person = who.starts_with(owner) ? Find(who.substr(owner.size())) : nullptr;
    if (!person) return WebAnswer::Error(401, "log in first");
    if (asked != "me") return WebAnswer::Error(404, "no such page");
    if (request.path.size() == 1) return WebAnswer::Json(Profile(*person, url));
    if (request.path[1] == "invitable_friends") return Invitable();
    return Friends(request, (*person)["id"].ToString(), url);
}

WebAnswer Graph::Invitable() {
    ValueList all;
    for (const Value& other : People())
        if (!Plays(other)) all.push_back(ValueMap{{"id", other["id"]}, {"name", other["name"]}});
    return WebAnswer::Json(ValueMap{{"data", std::move(all)}});
}

// A page of them, and where the next one is.
WebAnswer Graph::Friends(const WebRequest& request, const std::string& person, const std::string& url) const {
    ValueList all;
    for (const Value& other : People())
        if (Plays(other) && other["id"] != Value(person)) all.push_back(Profile(other, url));
    const int count = static_cast<int>(all.size());
    // Without fields, 60 friends give 0 to 24 and a next page with after=25. With after=50 the
    // last ten come, and no next page. An `after` beyond the end is pulled back to the count and
    // gives an empty page, and a limit of 0 becomes 1, so that following the pages always gets
    // ahead.
    const int first = std::clamp(ParseInt(Field(request, "after")).value_or(0), 0, count);
    const int limit = std::clamp(ParseInt(Field(request, "limit")).value_or(25), 1, 100);
    const int last = std::min(count, first + limit);
    ValueMap answer{{"data", ValueList(all.begin() + first, all.begin() + last)}};
    if (last < count)
        answer["paging"] = ValueMap{
            {"next", url + "me/friends?limit=" + std::to_string(limit) + "&after=" + std::to_string(last)}};
    return WebAnswer::Json(answer);
}

}  // namespace Cloud

#include "framework/startup/link/LoginTokens.h"

#include "engine/base/files/Credentials.h"
#include "engine/run/JobPool.h"
#include "engine/run/Tasks.h"
#include "engine/tree/ProcessWide.h"
#include "framework/core/stores/Saving.h"

#include <map>

namespace Qel::Project::LoginTokens {

namespace {

using Token = Result<std::string>;

struct Tokens
{
    // A silent keyring must not hold up the end of the program.
    ~Tokens() { end.request_stop(); }

    std::map<std::string_view, Token> known;
    std::stop_source end;
    // A single thread, so that the newest token is also the last one to be stored.
    JobPool keyring{1};
};

Tokens& All()
{
    return ProcessWide<Tokens>::Get();
}

Task<Token> Read(std::string_view name)
{
    const TaskSource<Token> source;
    All().keyring.Add(
        [source, name, end = All().end.get_token()] { source.Finish(Credentials::Read(name, end)); });
    return Tasks::ResultOr(source.GetTask(), Token(Error{"it cannot be read"}));
}

Task<> Find(std::string_view name)
{
    if (Get(name))
        co_return;
    const Token found = co_await Read(name);
    // One that was set meanwhile is newer.
    if (!Get(name))
        All().known.insert_or_assign(name, found);
}

}

Task<> Load()
{
    co_await Find(last);
    co_await Find(guest);
}

Result<std::string> Get(std::string_view name)
{
    const auto token = All().known.find(name);
    return token == All().known.end() ? Token(Error{"not read yet"}) : token->second;
}

void Keep(std::string_view name, const std::string& token)
{
    All().known.insert_or_assign(name, token);
    All().keyring.Add([name, token, end = All().end.get_token()] {
        Saving::Note(std::string(name), Credentials::Set(name, token, end),
                     [name] { Keep(name, *Get(name)); });
    });
}

}

/*
 * Runs the player's session with the map server. Messages from the page start it: when the
 * namespaces info and map have both reported, Connect ties the executor, the feed and the task
 * worker together. In each frame OnUpdate lets Step move the status on, from loading resources
 * over waiting for an account to joining the map. The callbacks of the executor supply
 * AccountExecutor and Account, for which those steps wait, and a lost executor leads back to
 * WaitAccount.
 */
#include "game/session/CenterManager.h"

#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/Game.h"
#include "framework/shell/services/Manager.h"
#include "framework/startup/LocalSettings.h"
#include "framework/startup/Project.h"
#include "framework/ui/BasePage.h"
#include "game/rules/orders/TaskDispatch.h"
#include "game/rules/tables/DefineManager.h"
#include "game/session/executors/Executor.h"
#include "game/session/executors/ManagerExecutor.h"
#include "game/session/executors/TaskExecutor.h"
#include "game/session/feed/StrategyRender.h"

// The steps of the session, its connection and its account.
namespace Qel::MapData::Strategy {

namespace CooperateConnect = Corvane::Logic::CooperateConnect;

CenterManager& CenterManager::single()
{
    // Never deleted, so callbacks that hold this pointer stay valid until the process ends.
    static CenterManager& session = *new CenterManager;
    return session;
}

::Task<void> CenterManager::OnUpdate()
{
    constexpr int32_t changesPerFrame = 25;
    if (Render)
        Render->Update(changesPerFrame);
    Step();
    co_return;
}

void CenterManager::OnDestroy()
{
    TaskExecutor::Finish();
}

void CenterManager::OnPage(BasePage* current)
{
    page = current;
    // The page pointer is not owned and may dangle. Send asks the handle before it touches the
    // page.
    pageHandle = page ? page->GetHandle() : Handle();
    if (!page)
        return;
    const SystemMessage& ids = SystemMessage::Ids();
    page->Receive(ids.NamespaceConnectSuccess, [this](std::string name) { OnNamespace(name); });
    page->Receive(ids.LogoutSuccess, [this] { Logout(); });
    page->Receive(CenterSystemMessage::Ids().LoadResource, [this] { status = Status::LoadResource; });
    // It has not heard what the one before was told of the account.
    if (status == Status::Account || status == Status::Join)
        status = Status::WaitAccount;
}

void CenterManager::Send(SystemValue message)
{
    // Without a live page the message is dropped and not kept for the next one.
    if (pageHandle.IsAlive())
        page->Send(message);
}

void CenterManager::Step()
{
    switch (status)
    {
    case Status::LoadResource:
        DefineManager::single().LoadResources();
        status = Status::Connect;
        // Returns here, as the test at the end would otherwise leave Connect in the same frame.
        return LogTools::Process("[ CenterManager ] LoadResource -> Connect");
    case Status::WaitAccount:
        // Returns instead of breaking, or the reset at the end would run and log in each frame of
        // the wait.
        if (!AccountExecutor)
            return;
        if (!AccountExecutor->NeedRegister())
            return TakeAccount();
        // The next state waits until the callback in Register or OnExecutorReady has set Account.
        status = Status::Account;
        return Send(CenterSystemMessage::Ids().NeedIdentity);
    case Status::Account:
        if (!Account)
            break;
        status = Status::Join;
        Send(CenterSystemMessage::Ids().AccountSuccess);
        LogTools::Process("[ CenterManager ] Account -> Join");
        break;
    case Status::Join:
        StepJoin();
        break;
    case Status::Finish:
        // Sends only while lastLevel differs from both others: with level 2, currentLevel 3 and
        // lastLevel 3 nothing is sent.
        if (level == lastLevel || currentLevel == lastLevel)
            break;
        LogTools::Info("[ CenterManager ] change fix level{0}:{1}", level, lastLevel);
        SendLevel();
        break;
    default:
        break;
    }

    // Reached from the states that break above, not only from Finish. Connect has no case of its
    // own and goes on to WaitAccount this way while there is no executor.
    if (AccountExecutor || Project::Single())
        return;
    LogTools::Process("[ CenterManager ] Finish -> Wait");
    tmpMapNoId.reset();
    // StepJoin tests this, so after a loss the map must be reported ready again.
    MapReady = false;
    status = Status::WaitAccount;
}

void CenterManager::TakeAccount()
{
    Account = AccountExecutor->Account();
    LogTools::Process("[ CenterManager ] WaitAccount -> Account");
    status = Status::Account;
}

void CenterManager::StepJoin()
{
    // Tried again in each frame of Join until the map and the executor are both there.
    if (MapStatus != Corvane::Logic::MapStatus::Success || !MapReady || !AccountExecutor)
        return;
    AccountExecutor->Load(std::function([] { LogTools::Process("[ CenterManager ] account"); }));
    if (!Join())
        return;
    LogTools::Process("[ CenterManager ] Join -> Finish");
    status = Status::Finish;
}

void CenterManager::OnNamespace(const std::string& name)
{
    LogTools::Process("[ CenterManager ] namespage{0}", name);
    // Or-assigned, so that the names that follow do not clear it.
    InManager |= name == "manager";
    if (name != "info" && name != "map")
        return;
    (name == "info" ? hasInfo : hasMap) = true;
    // Both flags stay set after connecting, so one more info or map is enough to connect again.
    // DropAccount clears them, and then both are needed.
    if (!hasInfo || !hasMap)
        return;
    LogTools::Process("[ CenterManager ] Connect");
    Connect();
}

void CenterManager::Connect()
{
    const ManagerSettings& settings = Manager::Settings();
    TaskExecutor& worker =
        TaskExecutor::Dispatch(settings.taskGap, settings.taskMin, settings.taskMax, true,
                               [](TaskExecutor& task) { TaskDispatch::Task(task, task.Item); });
    // OnConnected starts or stops the worker only in the local environment; a null environment
    // counts as not local.
    const bool needTask = Project::Environment() && Project::Environment()->environment == "local";
    Log::NotAnError("task:{0}", needTask);

    // A scene that is bound stays so: a namespace may connect again in the middle of a battle.
    StrategyRender& feed = StrategyRender::Instance();
    Executor& player = Executor::Instance();
    // The exchange returns the old flag, so this block runs in the first call only, while the
    // Connect below it runs each time.
    if (!std::exchange(isInited, true))
    {
        SetRender(&feed);
        player.BindReady([this](Executor& executor) { OnExecutorReady(executor); });
        feed.BindInput(player.Input());
        StrategyExecutor::BindProcessQueue(&feed);
        CooperateConnect::BindUpdateNotice(&player);
        CooperateConnect::SetChess(&feed);
        CooperateConnect::BindTask(&worker);
    }
    CooperateConnect::Connect(&player, &feed, IsManager ? &ManagerExecutor::Instance() : nullptr,
                              [this, needTask](bool success) { OnConnected(success, needTask); });
}

void CenterManager::OnConnected(bool success, bool needTask)
{
    LogTools::Info("[ CenterManager ] cooperate connect:{0}", success);
    if (!success)
        DropAccount();
    if (needTask && success)
        TaskExecutor::Start();
    else if (needTask)
        TaskExecutor::Stop();
}

void CenterManager::OnExecutorReady(Executor& executor)
{
    LogTools::Process("[ CenterManager ] executor ready");
    SetExecutor(&executor);
    // The server sends the account again for each battle, with its side and map there. It may also come after
    // the word that there is none.
    const bool isKnown = Account != nullptr;
    // In WaitAccount a first account is not taken here, as Step fetches it through TakeAccount.
    if (isKnown || status == Status::Account)
        Account = executor.Account();
    // A first null in Account changes nothing, since registration may still be going on. A known
    // account that is gone, or a later state without one, goes back. The comparison depends on the
    // order of the values in Status.
    if (!Account && (isKnown || status > Status::Account))
        status = Status::WaitAccount;
}

void CenterManager::Register(int32_t identity)
{
    LogTools::Process("[ CenterManager ] Register {0}", identity);
    if (!AccountExecutor)
        return LogTools::Error("[ CenterManager ] cannot register before the map server has answered");
    AccountExecutor->Register(identity, [this] {
        // The answer may come after a logout has cleared the pointer, which TakeAccount uses
        // without a test.
        if (AccountExecutor)
            TakeAccount();
    });
}

void CenterManager::Logout()
{
    DropAccount();
    // Goes through the instance, because DropAccount has just cleared AccountExecutor.
    Executor::Instance().Logout();
}

void CenterManager::DropAccount()
{
    Leave();
    AccountExecutor = nullptr;
    Account = nullptr;
    hasInfo = hasMap = false;
}

void CenterManager::SetExecutor(Executor* e)
{
    // Not owned; null stands for no answer from the map server.
    AccountExecutor = e;
    if (e)
        e->BindRegisterNotice(this);
}

void CenterManager::BindAccountNotice(Ref<AccountNotice> notice, bool needRender)
{
    if (!AccountExecutor)
        return LogTools::Error("[ CenterManager ] cannot bind a notice before the map server has answered");
    // Both notices are bound before Load, so that they miss nothing it reports.
    AccountExecutor->BindAccountNotice(notice);
    AccountExecutor->BindProcessNotice(notice);
    AccountExecutor->Load(needRender);
}

}

void Global::Init()
{
    // Once for each root object, of which a test may make several.
    static Ref<Qel::Game> registeredWith;
    // For the roots A, A, B the session is registered in the first and third call, as only the
    // latest root is remembered.
    if (std::exchange(registeredWith, Qel::Game::single) != Qel::Game::single)
        Qel::Game::single->RegisterManager(Qel::MapData::Strategy::CenterManager::single());
}

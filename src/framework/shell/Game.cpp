/*
 * Sets up the root object and passes the program's events on to managers and subscribers. Init has
 * to come first: sound and screen read the store that LoadData fills, and LoopTimer starts no run
 * while single is empty. From then on OnUpdate drives the managers through a detached coroutine,
 * while waits and loops run as routines of this component. A new page reaches the managers through
 * TellManagersPage, and a manager registered later gets it from RegisterManager.
 */
#include "framework/shell/Game.h"

#include "engine/base/Clock.h"
#include "engine/base/files/Resources.h"
#include "engine/host/Application.h"
#include "engine/host/Device.h"
#include "engine/run/Routine.h"
#include "engine/tree/SceneObject.h"
#include "framework/core/LogTools.h"
#include "framework/core/interfaces/GameServices.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/core/stores/Saving.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/CacheKey.h"
#include "framework/shell/LoopTimer.h"

namespace Qel {

namespace {

Routine CallAfter(float time, std::function<void()> CB)
{
    co_yield Wait::Seconds(time);
    CB();
}

Routine CallEvery(float time, std::function<bool()> judge, std::function<void()> CB)
{
    // The judge is asked after the wait and again after the call, so a callback that stops its own
    // loop ends the routine there, not a period later. With a time of 5 the first call comes after
    // 5 seconds, not at once.
    do
    {
        co_yield Wait::Seconds(time);
        if (judge())
            CB();
    }
    while (judge());
}

}

void Game::Init()
{
    SceneObject* object = SceneObject::New("Game");
    object->KeepAcrossScenes();
    CacheTools::LoadData();
    single = object->Add<Game>();
    single->InitAudio();
    single->InitScreen();
    // The returned timer can be dropped, because its run holds it.
    single->GlobalLoop(5, Saving::TryAgain);
    LogTools::Process("Game start");
}

void Game::OnCreate()
{
    links = Application::LinkOpened().Add([this](const std::string& url) { OpenLink(url); });
    // The link that started the program came before the subscription, so it is fetched here.
    if (!Application::Link().empty())
        OpenLink(Application::Link());
}

void Game::OpenLink(const std::string& url) const
{
    if (const auto uri = Uri::Parse(url))
        OnDeepLinkEvent.Raise(*uri);
    else
        Log::Error("The link that opened the program is ill-formed: {0}", uri.ErrorText());
}

void Game::OnDestroy()
{
    for (GameManager* manager : managers)
        manager->OnDestroy();
}

void Game::RegisterManager(GameManager& manager)
{
    // Listed before OnInit, so a manager that registers another one from there still runs ahead of
    // it. The pointer is not owned and has to stay valid until OnDestroy.
    managers.push_back(&manager);
    manager.OnInit();
    if (page)
        manager.OnPage(page);
}

void Game::TellManagersPage()
{
    for (size_t i = 0; i < managers.size(); i++)
        managers[i]->OnPage(page);
}

// Each frame begins a run of its own, also while an earlier one still waits.
void Game::OnUpdate()
{
    UpdateManagers().Detach();
}

Task<> Game::UpdateManagers()
{
    // An index stays valid when a manager is registered during the wait and the vector grows; the
    // new one is still reached in this run.
    for (size_t i = 0; i < managers.size(); i++)
        co_await managers[i]->OnUpdate();
}

bool Game::BelongsToStart()
{
    // Goes from 0 to 2 and stays there: 0 and 1 give true and add one, 2 gives false. Focus and
    // resume share the count, so one of each uses it up.
    return initApp <= 1 && ++initApp;
}

void Game::OnFocus(bool focused)
{
    // Losing the focus ends the test early and doesn't count.
    if (focused && !BelongsToStart())
        OnFocusEvent.Raise();
}

void Game::OnPause(bool paused)
{
    if (paused)
        OnPauseEvent.Raise();
    else if (!BelongsToStart())
        OnResumeEvent.Raise();
}

void Game::OnQuit()
{
    OnQuitEvent.Raise();
    Saving::TryAgain();
}

void Game::WaitSeconds(float time, std::function<void()> CB)
{
    StartRoutine(CallAfter(time, std::move(CB)));
}

void Game::LoopSeconds(float time, std::function<bool()> judge, std::function<void()> CB)
{
    StartRoutine(CallEvery(time, std::move(judge), std::move(CB)));
}

std::shared_ptr<LoopTimer> Game::GlobalLoop(float time, std::function<void()> CB)
{
    return LoopTimer::New(time, std::move(CB));
}

std::shared_ptr<LoopTimer> Game::SceneLoop(float time, std::function<void()> CB)
{
    sceneTimers.push_back(LoopTimer::New(time, std::move(CB)));
    return sceneTimers.back();
}

void Game::ClearLoop()
{
    // Clearing the list alone would end nothing, as a waiting run holds its timer. Stop ends it at
    // its next tick.
    for (const auto& timer : sceneTimers)
        timer->Stop();
    sceneTimers.clear();
}

void Game::ChangeSpeed(float value)
{
    Clock::SetTimeScale(value);
}

std::string Game::GetLanguage()
{
    return CacheTools::GetVal(CacheKey::LANGUAGE,
                              Localization::LanguageToString(Localization::Instance().language));
}

void Game::ChangeLanguage(const std::string& language)
{
    // Store, kept replies and texts change before the signal, so that listeners already find the
    // new language.
    CacheTools::SetVal(CacheKey::LANGUAGE, language);
    CacheTools::RemovePrefix(CachePrefix::API);
    Localization::Instance().Refresh(language);
    LanguageChanged.Raise();
}

bool Game::DefaultCustomIpSettings(const std::string& file)
{
    const auto settings =
        Resources::Settings<::Qel::OfflineDataSettings>(file.empty() ? "OfflineDataSettings" : file);
    if (!settings)
        return false;
    // Kept even when Url or Key is empty and the result is false. Settings that can't be loaded
    // leave the earlier ones in place.
    OfflineDataSettings = *settings;
    if (!settings->Url.empty() && !settings->Key.empty())
        return true;
    Log::Error("default custom ip miss");
    return false;
}

std::string Game::GetVersion()
{
    return Device::Settings().version;
}

std::string Game::GetPlatform()
{
    return Device::Settings().platform;
}

std::string Game::GetDevice()
{
    return Device::Model();
}

bool Game::CheckNetwork()
{
    return Device::Settings().isReachable;
}

}

#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Lifetime.h"
#include "framework/startup/link/Insist.h"
#include "game/records/requests/InfoConnect.h"

#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Qel {
class BasePage;
}

// Makes the replies to what the player asks of the server in a panel. Their callbacks end with the panel.
// Whatever goes wrong, he sees a toast: the request layer reports errors and time-outs, and this class a lost
// connection, a refusal and an answer that is no use.
class PanelRequests
{
public:
    using Action = std::function<void()>;
    using Connect = project::core::ConnectDefine;
    template <class T>
    using Reply = project::core::Reply<T>;

    PanelRequests(Qel::BasePage& page, const Lifetime& life) : page(page), life(life) {}

    template <class T>
    Reply<T> Read(std::function<void(const T&)> done, Action failed = {})
    {
        const auto fail = [this, failed = std::move(failed)](const std::string& error) {
            Fail(error, failed);
        };
        return {life.Guard(std::move(done)), life.Guard(fail), false};
    }

    // For a question on whose answer an open view rests: it is asked until it is answered, or a newer one of
    // that name is. It goes to the namespace that is named.
    template <class T>
    void Insist(const std::string& name, std::function<void(const Reply<T>&)> ask,
                std::function<void(const T&)> done,
                const Connect& connect = game::Corvane::InfoConnect::Instance())
    {
        Lifetime& asking = questions[name];
        asking.Renew();
        const std::function<void(const T&)> answered = life.Guard(std::move(done));
        const auto askOnce = [ask = std::move(ask), answered](const Qel::Project::NoAnswer& again) {
            ask({answered, again});
        };
        Qel::Project::Insist(asking, connect, askOnce, Qel::Project::Refusals::Told);
    }

    // For a view that opens with its answer: true until the player clicks on something else. It must not
    // cover what he has turned to meanwhile, nor open twice. Empty for some seconds while another of that
    // name is unanswered: its answer then counts for this click too.
    std::function<bool()> UntilNextClick(const std::string& name);

    // For a request that costs or gives something. Empty while another of that name is unanswered, and for
    // clicks that come before he can have seen the answer.
    template <class T>
    std::optional<Reply<T>> Once(const std::string& name, std::function<void(const T&)> done,
                                 Action failed = {})
    {
        constexpr double secondsToSee = 0.3;
        const double now = Clock::GameTime();
        if (now < busyUntil[name])
        {
            // No double click: he clicks on in vain, and may do so once more just as the answer comes.
            if (now > askedAt[name] + secondsToSee)
                pause[name] = 1;
            if (now > askedAt[name] + patience)
                ShowError("serverSilent");
            return std::nullopt;
        }
        askedAt[name] = now;
        pause[name] = secondsToSee;
        busyUntil[name] = std::numeric_limits<double>::infinity();
        return Read<T>(
            [this, name, done = std::move(done)](const T& answer) {
                askedAt[name] = Clock::GameTime();
                busyUntil[name] = askedAt[name] + pause[name];
                done(answer);
            },
            [this, name, failed = std::move(failed)] {
                FailDeed(name);
                if (failed)
                    failed();
            });
    }
    // The same for an answer of yes or no. `done` runs on yes only.
    std::optional<Reply<bool>> Deed(const std::string& name, Action done);

    void ShowError(const std::string& text) const;

private:
    // Its answer is on its way.
    struct View
    {
        int64_t click = 0; // the last one for it; -1 once it is answered
        double asksAgainAt = 0;
    };
    static constexpr double patience = 4;

    void Fail(const std::string& error, const Action& failed) const;
    void FailDeed(const std::string& name);

    Qel::BasePage& page;
    const Lifetime& life;
    // By the name of the request.
    std::map<std::string, double> askedAt;
    std::map<std::string, double> busyUntil;
    std::map<std::string, double> pause; // after the answer
    std::map<std::string, std::weak_ptr<View>> views;
    std::map<std::string, Lifetime> questions;
};

/*
 * Finds the settings record for the channel that the device names and keeps it for Info. Init
 * waits for AskDevice, passes the answer to RecordOf and stores the result in one static
 * ChannelInfo; until then Info gives an empty record. A failure or a late answer is logged and
 * treated as an empty answer.
 */
#include "framework/shell/device/ChannelManager.h"

#include "engine/base/Log.h"
#include "engine/host/Android.h"
#include "engine/run/Tasks.h"
#include "framework/core/SettingsAsset.h"

namespace Qel::ChannelManager {

namespace {

constexpr double secondsToAnswer = 5;

struct Answer
{
    std::string channel;
    std::string id;
};

ChannelInfo& Current()
{
    static ChannelInfo info;
    return info;
}

Task<Answer> AskDevice()
{
    const TaskSource<Answer> source;
    // The listener keeps its own copy of the source, since it may be called after this function
    // has returned.
    const auto onResult = [source](const ValueArray& answer) {
        source.Finish(Answer{answer.at(0).ToText(), answer.at(1).ToText()});
    };
    Android::Get().RunOnUiThread([onResult] {
        const Value listener =
            Android::Listener("com.tavrix.channel.ChannelListener", {{"onResult", onResult}});
        const auto asked =
            Android::Get().CallStatic("com.tavrix.channel.ChannelSDK", "GetChannel", {listener});
        // A failed call does not finish the source; the time limit in Init ends the wait.
        if (!asked)
            Log::Error(asked.ErrorText());
    });
    return source.GetTask();
}

ChannelInfo RecordOf(const Answer& answer)
{
    ChannelInfo record;
    // If two records have the same channel, the last one wins.
    for (const ChannelInfo& known : LoadSettingsAsset<ChannelSettings>().channels)
        if (known.channel == answer.channel)
            record = known;
    // An empty id from the device leaves the id of the settings in place.
    if (!record.channel.empty() && !answer.id.empty())
        record.id = answer.id;
    return record;
}

}

Task<> Init()
{
    Answer answer;
    try
    {
        answer = co_await Tasks::WithLimit(AskDevice(), secondsToAnswer);
    }
    catch (const std::exception& failure)
    {
        Log::Error("channel: {0}", failure.what());
    }
    Log::NotAnError("channel init:{0}:{1}", answer.channel, answer.id);
    Current() = RecordOf(answer);
    Log::NotAnError("channel inited:{0}:{1}", Info().channel, Info().id);
    std::string social;
    for (const SocialManager::Platform platform : Info().social)
        social.append(social.empty() ? "" : ",").append(NameOf(platform));
    Log::NotAnError("channel info:{0}", social);
}

const ChannelInfo& Info()
{
    return Current();
}

}

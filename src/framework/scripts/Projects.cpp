#include "framework/scripts/Projects.h"

#include "engine/base/Log.h"
#include "engine/base/codecs/Signature.h"
#include "engine/tree/ProcessWide.h"
#include "framework/shell/content/Resource.h"

namespace Qel::ScriptExt::Projects {

namespace {

constexpr size_t signatureSize = 64;

struct ScriptHost
{
    Signal<> onInitialize;
    bool isInited = false;
};

Result<void> RunPackage(const std::string& project, const std::optional<std::string>& package)
{
    if (!package)
        return Error{"it could not be fetched"};
    Log::Info("{0}", package->size());
    const std::string_view bytes = *package;
    if (bytes.size() < signatureSize || !IsSigned(bytes.substr(signatureSize), bytes.substr(0, signatureSize),
                                                  Resource::Settings().ScriptKey))
        return Error{"it is not signed with the key of the settings"};
    return Domain().Load(bytes.substr(signatureSize), project);
}

}

ScriptDomain& Domain()
{
    return ProcessWide<ScriptDomain>::Get();
}

Signal<>& OnInitialize()
{
    return ProcessWide<ScriptHost>::Get().onInitialize;
}

Task<bool> Load(std::string project)
{
    if (!std::exchange(ProcessWide<ScriptHost>::Get().isInited, true))
        OnInitialize().Raise();
    const std::string ns = Resource::NamespaceStatus() ? project : Resource::MainNamespace();
    const std::string file = "Project/" + project;
    const auto ran = RunPackage(project, co_await Resource::Download(file, ns));
    if (ran)
        co_return true;
    Log::Error("{0}: {1}", file, ran.ErrorText());
    Resource::GetNamespace(ns).Forget(file);
    co_return false;
}

ScriptObject GetType(std::string_view target)
{
    return ProcessWide<ScriptHost>::Get().isInited ? Domain().GetType(target) : ScriptObject();
}

ScriptObject GetFunction(std::string_view target, const std::string& name)
{
    return GetType(target).Get(name).ToObject();
}

}

#pragma once

#include "engine/base/values/Value.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>

namespace Qel {

using AnalyticsParam = std::map<std::string, Value, std::less<>>;

// A provider of analytics.
class AnalyticsAdapt
{
public:
    virtual ~AnalyticsAdapt() = default;

    virtual void Event(const std::string& type, const AnalyticsParam& param) = 0;
    virtual void Purchase(const std::string& productId, float price, const AnalyticsParam& param) = 0;
};

enum class AnalyticsProvider : int32_t
{
    Engine
};

// What players do, counted by name. Events wait, the newest 1000 of them, and go to the providers every 10
// seconds. Members named "token" are blanked. Any thread may raise events; the rest is for the main thread.
namespace AnalyticsManager {

void Init();
void Register(AnalyticsProvider provider, std::unique_ptr<AnalyticsAdapt> adapt);
// Goes with every event that has no such parameter of its own. Each key once.
void RegisterDefault(const std::string& key, const std::string& value);
// While it is on, nothing is counted.
void SetIgnore(bool ignore);

void Event(std::string type, AnalyticsParam param = {});
void Send();
// At once, without the default parameters.
void Purchase(const std::string& productId, float price, AnalyticsParam param);

}

}

#pragma once

#include "framework/startup/link/Subscriptions.h"

namespace Qel::Project {

// What the server tells of friends, teams and rooms goes to the page that is current then.
void BindServerPushes(Subscriptions& heard);

}

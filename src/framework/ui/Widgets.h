#pragma once

// Every widget that content can name. A new one is its file pair and its line in Widgets.cpp.
namespace Qel::Widgets {

void Register();

}

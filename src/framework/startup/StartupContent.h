#pragma once

// What scenes may hold of the shell.
namespace Qel::StartupContent {

void Register();

}

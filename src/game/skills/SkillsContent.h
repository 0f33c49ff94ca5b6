#pragma once

// The effects, engines and AI parts, as content knows them. Once, at the start.
namespace Qel::SkillsContent {

void Register();

}

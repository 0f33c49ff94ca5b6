#pragma once

// The effects, engines and AI parts, as content knows them, and the codec of AI controls. Once, at the start.
namespace Qel::SkillsContent {

void Register();

}

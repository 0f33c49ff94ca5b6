#pragma once

#include "engine/base/json/JsonPlaces.h"
#include "tools/packer/SourceFile.h"

// Authors name what the game's rules count. An attribute goes by its key in every table: ["attr", "defense",
// 150]. A rule group also names its variables, and each of its rules reads as what it does:
//
//     {"id": 2, "type": "CastChange", "variables": ["amount", "index"],
//      "logicList": [
//        {"param": ["target", "SubHealth"], "condition": [["target.health", ">", 1]],
//         "compute": [["amount", "=", "caster.attack"], ["amount", "*=", "param.0"]]}]}
//
// An operand is a number, a variable, an attribute of the "caster" or the "target", a parameter that the
// skill or buff gives, by its place, or the id of an attribute: "attr.identity". Which parameters a rule
// itself has, and what the first variables mean, depends on the group's type: see ActionProcesses.h. Three
// parameters may be left out. The other words are those of the enums AttrComputeAction, AttrConditionCompute
// and ChangeType.
//
// Puts the numbers in place of the words. A number may stand anywhere from the start.
void ReplaceRuleWords(const SourceFile& file, const JsonPlaces& places, const Json& rows);

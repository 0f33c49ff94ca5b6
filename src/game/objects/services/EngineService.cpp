/*
 * Keeps skill and buff definitions by id and supplies the engines for casts. Rows become shared,
 * constant records that the lookups hand out. A skill's plan picks the class of its engine, which
 * is put on an empty object at the caster's position and then initialised. An engine asked for by
 * name comes from a template instead, and is initialised with the caster alone.
 */
#include "game/objects/services/EngineService.h"

#include "framework/attributes/definitions/Buff.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/objects/services/PooledComponent.h"

namespace Qel {

namespace {

template <class Record>
using DefinitionMap = std::map<int32_t, std::shared_ptr<const Record>>;

template <class Record>
void LoadDefinition(DefinitionMap<Record>& map, const Value& row, std::string_view title)
{
    const auto record = std::make_shared<const Record>(row);
    if (!map.emplace(record->refInfo.id, record).second)
        throw std::logic_error(Format("{0} {1} was loaded twice", title, record->refInfo.id));
    if (LogTools::IsOn(LogTools::Level::Data))
        LogTools::Data("Load", title, record->ToString());
}

template <class Record>
std::shared_ptr<const Record> FindDefinition(const DefinitionMap<Record>& map, int32_t id)
{
    const auto found = map.find(id);
    // The result shares ownership, so a record in use outlives a later clear of the map.
    return found == map.end() ? nullptr : found->second;
}

}

void EngineService::SetSkills(const Value& rows)
{
    // Clearing comes first, so a row that throws leaves just the rows before it loaded.
    skillMap.clear();
    for (const Value& row : rows.Items())
        SetSkill(row);
}

void EngineService::SetSkill(const Value& row)
{
    LoadDefinition(skillMap, row, "Skill");
}

void EngineService::SetBuffs(const Value& rows)
{
    buffMap.clear();
    for (const Value& row : rows.Items())
        SetBuff(row);
}

void EngineService::SetBuff(const Value& row)
{
    LoadDefinition(buffMap, row, "Buff");
}

std::shared_ptr<const Skill> EngineService::GetSkill(int32_t id) const
{
    return FindDefinition(skillMap, id);
}

std::shared_ptr<const Buff> EngineService::GetBuff(int32_t id) const
{
    return FindDefinition(buffMap, id);
}

const ComponentType& EngineService::GetType(const Skill& skill) const
{
    const auto found = planMap.find(skill.skillPlan);
    return found == planMap.end() ? ComponentType::Of<BaseEngine>() : *found->second;
}

BaseEngine& EngineService::TakeEngine(const Cast& caster, const Skill& skill) const
{
    const std::string name = "skill" + std::to_string(skill.refInfo.id);
    // The cast to a reference throws std::bad_cast if the plan's class does not derive from
    // BaseEngine.
    return dynamic_cast<BaseEngine&>(
        *ObjectService::single()->MakeEmpty(GetType(skill), name, caster.GetPosition()));
}

BaseEngine* EngineService::MakeEngine(Cast& caster, std::shared_ptr<const Skill> skill, int32_t time)
{
    // The skill must not be null, and it is read here before the move below empties the pointer.
    BaseEngine& engine = TakeEngine(caster, *skill);
    engine.Init(caster, std::move(skill), time);
    return &engine;
}

BaseEngine* EngineService::MakeEngine(Cast& caster, std::shared_ptr<const Skill> skill)
{
    BaseEngine& engine = TakeEngine(caster, *skill);
    engine.Init(caster, std::move(skill));
    return &engine;
}

BaseEngine* EngineService::MakeEngine(Cast& caster, std::string_view name)
{
    auto* engine = PooledComponent<BaseEngine>(ObjectService::single()->MakeEngine(name));
    // None here means a missing template, or one without a BaseEngine, whose object
    // PooledComponent has already given back.
    if (engine)
    {
        engine->Init(caster);
        engine->Object().SetActive(true);
    }
    return engine;
}

void EngineService::DestroyEngine(SceneObject* obj)
{
    ObjectService::single()->DestroyObj(obj);
}

void EngineService::OnInit()
{
    skillMap.clear();
    buffMap.clear();
    planMap.clear();
}

}

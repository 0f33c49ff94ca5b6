package main

import (
	"fmt"
	"strings"
)

const (
	accountKind = 1
	nodeKind    = 2
	buildKind   = 5
	unitKind    = 6
)

// kindNames are the kinds that stand on these maps.
var kindNames = map[int64]string{buildKind: "build", unitKind: "unit"}

// The slots of the groups in a full record.
const (
	ownerGroup   = "id name user legion"
	mapGroup     = "identity mapNoId position type key doSustain readySustain source group skin transmit"
	moveGroup    = "direction plan planIndex positions visible canVisible ignore lastRegion speed speedChange moveStatus behaviorPattern"
	fixGroup     = "direction positions buildMode obvious"
	abilityGroup = "level buffs directIds directCool view attrAbility buffAbility"
	battleGroup  = "health allHealth combat interfere attackTarget healths"
)

// A change names its field by the place in one of two lists: the owner's and the watchers'. They are typed here
// once more, so that a slip on either side shows.
var (
	noticeLists = map[int64][]string{
		unitKind: strings.Fields(`id name user legion
			identity mapNoId position type key doSustain readySustain source group
			direction plan planIndex positions visible canVisible ignore lastRegion speed speedChange moveStatus behaviorPattern
			level directIds view attrAbility buffAbility
			health allHealth combat interfere attackTarget healths
			unitStatus build skin`),
		buildKind: strings.Fields(`id name user legion
			identity mapNoId position type key doSustain readySustain source group
			direction positions buildMode obvious
			level directIds view attrAbility buffAbility
			health allHealth combat interfere attackTarget healths
			buildStatus skin`),
	}
	chessLists = map[int64][]string{
		unitKind: strings.Fields(`id name user legion
			identity type key doSustain readySustain source group
			direction plan planIndex positions visible canVisible speed speedChange moveStatus
			level directIds view buffAbility
			health allHealth combat interfere attackTarget healths
			build skin`),
		buildKind: strings.Fields(`id name user legion
			identity type key doSustain readySustain source group
			direction positions buildMode obvious
			level directIds view buffAbility
			health allHealth combat interfere attackTarget healths
			buildStatus skin`),
	}
)

// blanks are the values of fields that nobody has set; for all others it is 0.
var blanks = func() map[string]any {
	all := map[string]any{"canVisible": false, "ignore": false}
	for names, blank := range map[string]any{
		"name mapNoId key skin":                                                       "",
		"position direction lastRegion build":                                         []byte{},
		"plan positions buffs directIds directCool attrAbility buffAbility":           []any{},
		"doSustain readySustain transmit attackTarget healths unitStatus buildStatus": nil,
	} {
		for _, name := range strings.Fields(names) {
			all[name] = blank
		}
	}
	return all
}()

// The events of messages.
const (
	moveEvent = 1
	waitEvent = 2
	dieEvent  = 22
)

// allLevels is the range of what is visible at every view level.
const allLevels = 0xffff

func eventMessage(event int64, content []byte, params ...any) []any {
	return []any{allLevels, event, content, params, false}
}

// cellOf reads a cell from its bytes or from [x, y].
func cellOf(id any) (cell, bool) {
	if bytes, ok := id.([]byte); ok && len(bytes) >= 2 {
		return readCell(bytes), true
	}
	if xy, err := checked(id, "a cell", "number number"); err == nil {
		return cell{xy.number(0), xy.number(1)}, true
	}
	return cell{}, false
}

// objectName is the same for both forms of a cell.
func objectName(kind int64, id any) string {
	if at, isCell := cellOf(id); isCell {
		id = at
	}
	return fmt.Sprint(kind, ":", id)
}

func (o *mapObject) name() string { return objectName(o.kind, o.id) }

func (o *mapObject) field(name string) any {
	if value, isSet := o.fields[name]; isSet {
		return value
	}
	if blank, isListed := blanks[name]; isListed {
		return blank
	}
	return 0
}

func (o *mapObject) number(name string) int64 {
	number, _ := integer(o.field(name))
	return number
}

func (o *mapObject) values(names []string) []any {
	values := []any{}
	for _, name := range names {
		values = append(values, o.field(name))
	}
	return values
}

func (o *mapObject) group(names string) []any { return o.values(strings.Fields(names)) }

// record is the full one, as the owner gets it.
func (o *mapObject) record() []any {
	groups := func(third string, rest ...any) []any {
		return append([]any{o.group(ownerGroup), o.group(mapGroup), o.group(third), o.group(abilityGroup),
			o.group(battleGroup), []any{[]any{}, []any{}}}, rest...)
	}
	if o.kind == unitKind {
		return groups(moveGroup, o.field("unitStatus"), o.field("build"))
	}
	return groups(fixGroup, o.field("buildStatus"), []any{}, []any{})
}

// created is what watchers get when they first see it.
func (o *mapObject) created(message any) []any {
	return createdRecord(o.kind, o.id, o.at, o.values(chessLists[o.kind]), message)
}

func createdRecord(kind int64, id any, at cell, properties []any, message any) []any {
	return []any{kind, id, []any{allLevels, at.bytes(), properties, nil, nil, nil, nil, message}}
}

// change is the update of those of the fields that the list has; nil when it would say nothing.
func (o *mapObject) change(list, fields []string, message any) any {
	properties := []any{}
	for index, name := range list {
		for _, changed := range fields {
			if changed == name {
				properties = append(properties, []any{index, o.field(name)})
				break
			}
		}
	}
	if len(properties) == 0 && message == nil {
		return nil
	}
	return []any{properties, nil, nil, nil, nil, nil, message}
}

// memberHealths are the fields "health_0" and on.
func (o *mapObject) memberHealths() (members []any, sum int64) {
	for i := 0; o.fields[fmt.Sprint("health_", i)] != nil; i++ {
		health := o.number(fmt.Sprint("health_", i))
		members, sum = append(members, health), sum+health
	}
	return members, sum
}

// snapshot is what a client needs to compute a strike.
func (o *mapObject) snapshot(t *tables) []any {
	attributes := map[string]int64{}
	for key, value := range o.attributes {
		attributes[key] = value
	}
	attributes["health"] = o.number("health")
	record := []any{o.kind, o.id, o.field("user"), o.field("identity"), o.field("key"), o.at.bytes(),
		o.field("visible"), o.field("direction"), false, false, false, t.pairs(attributes), o.field("buffAbility"), nil}
	if members, _ := o.memberHealths(); members != nil {
		record = append(record, members, o.fields["allHealths"])
	}
	return record
}

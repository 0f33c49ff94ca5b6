package maps

import (
	"fmt"
	"strings"

	"../wire"
)

const (
	accountKind = 1
	nodeKind    = 2
	BuildKind   = 5
	UnitKind    = 6
)

// kindNames are the kinds that stand on these maps.
var kindNames = map[int64]string{BuildKind: "build", UnitKind: "unit"}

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
		UnitKind: strings.Fields(`id name user legion
			identity mapNoId position type key doSustain readySustain source group
			direction plan planIndex positions visible canVisible ignore lastRegion speed speedChange moveStatus behaviorPattern
			level directIds view attrAbility buffAbility
			health allHealth combat interfere attackTarget healths
			unitStatus build skin`),
		BuildKind: strings.Fields(`id name user legion
			identity mapNoId position type key doSustain readySustain source group
			direction positions buildMode obvious
			level directIds view attrAbility buffAbility
			health allHealth combat interfere attackTarget healths
			buildStatus skin`),
	}
	chessLists = map[int64][]string{
		UnitKind: strings.Fields(`id name user legion
			identity type key doSustain readySustain source group
			direction plan planIndex positions visible canVisible speed speedChange moveStatus
			level directIds view buffAbility
			health allHealth combat interfere attackTarget healths
			build skin`),
		BuildKind: strings.Fields(`id name user legion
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
func cellOf(id any) (wire.Cell, bool) {
	if bytes, ok := id.([]byte); ok && len(bytes) >= 2 {
		return wire.ReadCell(bytes), true
	}
	if xy, err := wire.Checked(id, "a cell", "number number"); err == nil {
		return wire.Cell{xy.Number(0), xy.Number(1)}, true
	}
	return wire.Cell{}, false
}

// objectName is the same for both forms of a cell.
func objectName(kind int64, id any) string {
	if at, isCell := cellOf(id); isCell {
		id = at
	}
	return fmt.Sprint(kind, ":", id)
}

func (o *Object) name() string { return objectName(o.Kind, o.id) }

func (o *Object) Field(name string) any {
	if value, isSet := o.fields[name]; isSet {
		return value
	}
	if blank, isListed := blanks[name]; isListed {
		return blank
	}
	return 0
}

func (o *Object) Number(name string) int64 {
	number, _ := wire.Integer(o.Field(name))
	return number
}

func (o *Object) values(names []string) []any {
	values := []any{}
	for _, name := range names {
		values = append(values, o.Field(name))
	}
	return values
}

func (o *Object) group(names string) []any { return o.values(strings.Fields(names)) }

// record is the full one, as the owner gets it.
func (o *Object) record() []any {
	groups := func(third string, rest ...any) []any {
		return append([]any{o.group(ownerGroup), o.group(mapGroup), o.group(third), o.group(abilityGroup),
			o.group(battleGroup), []any{[]any{}, []any{}}}, rest...)
	}
	if o.Kind == UnitKind {
		return groups(moveGroup, o.Field("unitStatus"), o.Field("build"))
	}
	return groups(fixGroup, o.Field("buildStatus"), []any{}, []any{})
}

// created is what watchers get when they first see it.
func (o *Object) created(message any) []any {
	return createdRecord(o.Kind, o.id, o.At, o.values(chessLists[o.Kind]), message)
}

func createdRecord(kind int64, id any, at wire.Cell, properties []any, message any) []any {
	return []any{kind, id, []any{allLevels, at.Bytes(), properties, nil, nil, nil, nil, message}}
}

// change is the update of those of the fields that the list has; nil when it would say nothing.
func (o *Object) change(list, fields []string, message any) any {
	properties := []any{}
	for index, name := range list {
		for _, changed := range fields {
			if changed == name {
				properties = append(properties, []any{index, o.Field(name)})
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
func (o *Object) memberHealths() (members []any, sum int64) {
	for i := 0; o.fields[fmt.Sprint("health_", i)] != nil; i++ {
		health := o.Number(fmt.Sprint("health_", i))
		members, sum = append(members, health), sum+health
	}
	return members, sum
}

// snapshot is what a client needs to compute a strike.
func (o *Object) snapshot(t *Tables) []any {
	attributes := map[string]int64{}
	for key, value := range o.attributes {
		attributes[key] = value
	}
	attributes["health"] = o.Number("health")
	record := []any{o.Kind, o.id, o.Field("user"), o.Field("identity"), o.Field("key"), o.At.Bytes(),
		o.Field("visible"), o.Field("direction"), false, false, false, t.pairs(attributes), o.Field("buffAbility"), nil}
	if members, _ := o.memberHealths(); members != nil {
		record = append(record, members, o.fields["allHealths"])
	}
	return record
}

package maps

import (
	"time"

	"../server"
	"../wire"
)

// The kinds of task.
const (
	attackTask  = 0
	createTask  = 2
	updateTask  = 3
	destroyTask = 4
	directTask  = 5
)

const (
	taskPatience = 3 * time.Second
	mostAttempts = 3
)

// task is work for any client. Attacks are not saved: they go out once, and nobody reports on them.
type task struct {
	mapID   string
	from    any
	kind    int64
	content []byte
	params  []any

	attempts int
	index    int64           // new each time it goes out, so that a late report is not taken for the next attempt
	with     *server.Session // nil while it waits
	since    time.Time
}

// taskQueue holds the tasks that wait, first come first served, and the saved ones that are out.
type taskQueue struct {
	open                   []*task
	lastIndex              int64
	finished, failed, lost int
}

// queue adds a task with its packed content.
func (g *Map) queue(from any, kind int64, content []byte, params []any) *task {
	t := &task{mapID: g.ID, from: from, kind: kind, content: content, params: append([]any{}, params...)}
	g.channel.tasks.open = append(g.channel.tasks.open, t)
	return t
}

func (g *Map) addTask(a wire.Arguments) {
	from := must(wire.Decode(a.Bytes(1)))
	g.at(a.Number(3), func() { g.queue(from, a.Number(2), a.Bytes(4), a.List(5)) })
}

func (q *taskQueue) keep(stays func(t *task) bool) {
	var kept []*task
	for _, t := range q.open {
		if stays(t) {
			kept = append(kept, t)
		}
	}
	q.open = kept
}

// retry lets those tasks that are out wait again, and gives up the ones that have had all their attempts.
func (q *taskQueue) retry(which func(t *task) bool) {
	q.keep(func(t *task) bool {
		if t.with == nil || !which(t) {
			return true
		}
		t.with = nil
		if t.attempts == mostAttempts {
			q.lost++
		}
		return t.attempts < mostAttempts
	})
}

func (q *taskQueue) takeBack(c *server.Session) { q.retry(func(t *task) bool { return t.with == c }) }

func (q *taskQueue) expire() {
	q.retry(func(t *task) bool { return time.Since(t.since) > taskPatience })
}

func (q *taskQueue) count(mapID string) (open int) {
	for _, t := range q.open {
		if t.mapID == mapID {
			open++
		}
	}
	return open
}

func (q *taskQueue) report() map[string]int {
	counts := map[string]int{"waiting": 0, "out": 0, "finished": q.finished, "failed": q.failed, "lost": q.lost}
	for _, t := range q.open {
		counts[map[bool]string{false: "waiting", true: "out"}[t.with != nil]]++
	}
	return counts
}

// dispatchTasks takes a client's report and pushes its next batch at once, also an empty one.
func (m *Channel) dispatchTasks(c *server.Session, a wire.Arguments) ([]any, error) {
	q := &m.tasks
	reported := func(list []any, counter *int) func(*task) bool {
		return func(t *task) bool {
			for i := range list {
				if t.with == c && t.index == wire.Arguments(list).Number(i) {
					*counter++
					return true
				}
			}
			return false
		}
	}
	isFinished := reported(a.List(1), &q.finished)
	q.keep(func(t *task) bool { return !isFinished(t) })
	q.retry(reported(a.List(2), &q.failed))

	batch := []any{}
	q.keep(func(t *task) bool {
		if t.with != nil || int64(len(batch)) >= a.Number(0) {
			return true
		}
		q.lastIndex++
		t.attempts, t.index, t.with, t.since = t.attempts+1, q.lastIndex, c, time.Now()
		saved := t.kind != attackTask
		batch = append(batch, []any{t.mapID, t.from, t.kind, t.content, t.since.UnixMilli(), t.params, t.index, saved})
		return saved
	})
	c.Push(CooperationNamespace, tasksPush, batch)
	return nil, nil
}

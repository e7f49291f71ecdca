import type { ReminderFrame } from '../../src/api/contracts/socket';
import { ReminderCreateReq, type ReminderDto } from '../../src/api/contracts/userData';
import { check } from '../check';
import { Failure } from '../failure';
import { newId } from '../ids';
import type { Owner, Routes, Service } from '../service';
import { fixtureNames } from '../world/sports';

type ReminderRow = { id: string; owner: Owner; status: ReminderDto['status']; fireAt: number; json: string };

const CHECK_MS = 1000;

export const routes: Routes = (app, service) => {
  const { db } = service;

  app.get('/reminders', ({ owner }): { items: ReminderDto[] } => ({
    items: db
      .prepare<[string], ReminderRow>('select * from reminders where owner = ? order by fireAt')
      .all(owner)
      .map(({ id, status, json }) => ({ ...JSON.parse(json), id, status })),
  }));

  app.post('/reminders', ({ owner, body }, reply) => {
    const reminder = check(ReminderCreateReq, body);
    db.prepare('insert into reminders (id, owner, fireAt, json) values (?, ?, ?, ?)').run(
      newId(),
      owner,
      Date.parse(reminder.fireAt),
      JSON.stringify(reminder),
    );
    return reply.code(204).send();
  });

  app.delete<{ Params: { id: string } }>('/reminders/:id', ({ owner, params }, reply) => {
    const { changes } = db.prepare('delete from reminders where id = ? and owner = ?').run(params.id, owner);
    if (changes === 0) throw new Failure(404, 'not_found', 'errors.not_found');
    return reply.code(204).send();
  });

  const timer = setInterval(() => fireDue(service), CHECK_MS);
  service.onClose(() => clearInterval(timer));
};

/** In the list first, so that a device without a socket finds it there. */
function fireDue(service: Service) {
  const due = service.db
    .prepare<[number], ReminderRow>(
      `update reminders set status = 'fired' where status = 'scheduled' and fireAt <= ? returning *`,
    )
    .all(service.now());
  for (const { id, owner, json } of due) service.push({ owner }, frameOf(service, id, JSON.parse(json)));
}

function frameOf(service: Service, reminderId: string, reminder: ReminderDto): ReminderFrame {
  const { fixtureId, epgRef, title, chosenChannelRef = null, autoSwitch } = reminder;
  const startsAt = new Date(Date.parse(reminder.fireAt) + reminder.leadTimeSec * 1000).toISOString();
  const teams = fixtureId ? fixtureNames(service, fixtureId) : null;
  const [titleKey, params] = teams
    ? ['sync:reminder.fixture', teams]
    : title
      ? [epgRef ? 'sync:reminder.notify_title' : 'sync:reminder.generic', { title }]
      : ['sync:reminder.fallback', {}];
  return {
    t: 'reminder',
    reminderId,
    titleKey,
    titleParams: { ...params, startsAt },
    chosenChannelRef,
    autoSwitch,
  };
}

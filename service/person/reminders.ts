/*
 * Keeps reminders per owner and sends them out when they are due. The routes list, create and
 * delete rows; a timer set up along with them looks once a second for scheduled rows whose time
 * has come. Such a row is marked first and pushed afterwards, as a reminder or, if its match is
 * called off, as a mere notice that the list changed. The request lives in the json column, while
 * id, status and fireAt have columns of their own that SQL can search.
 */
import type { ChangedFrame, ReminderFrame } from '../../src/api/contracts/socket';
import { ReminderCreateReq, type ReminderDto } from '../../src/api/contracts/userData';
import { check } from '../check';
import { notFound } from '../failure';
import { newId } from '../ids';
import { channelCard } from '../library/reading';
import type { Owner, Routes, Service } from '../service';
import { isCalledOff } from '../sports/matches';
import { knownFixture } from '../sports/sports';
import { tellOtherDevices } from '../tellOtherDevices';

type ReminderRow = { id: string; owner: Owner; status: ReminderDto['status']; fireAt: number; json: string };

const CHECK_MS = 1000;

export const routes: Routes = (app, service) => {
  const { db } = service;

  app.get('/reminders', ({ owner }): { items: ReminderDto[] } => ({
    items: db
      .prepare<[string], ReminderRow>('select * from reminders where owner = ? order by fireAt')
      .all(owner)
      .map(({ id, status, json }) => {
        const reminder: ReminderDto = JSON.parse(json);
        const channel = channelOf(service, owner, reminder) ?? undefined;
        // The columns come after the spread because firing and cancelling change only the status
        // column, never the JSON.
        return { ...reminder, id, status, adult: channel?.adult, channel };
      }),
  }));

  app.post('/reminders', (request): { id: string } => {
    const { owner, body } = request;
    const id = newId();
    const reminder = check(ReminderCreateReq, body);
    const { fixtureId, epgRef, fireAt } = reminder;
    // Deleting and inserting go together, so a failed insert doesn't lose the earlier reminder.
    // Only scheduled ones are replaced; one that has fired stays in the list.
    db.transaction(() => {
      // Asked for twice, by a second press or a second try, it is still one.
      db.prepare(
        `delete from reminders where owner = ? and status = 'scheduled' and coalesce(json ->> 'fixtureId', json ->> 'epgRef') = ?`,
      ).run(owner, fixtureId ?? epgRef);
      // Status is left to the table's default, 'scheduled'. fireAt is stored in milliseconds, to
      // be compared with service.now().
      db.prepare('insert into reminders (id, owner, fireAt, json) values (?, ?, ?, ?)').run(
        id,
        owner,
        Date.parse(fireAt),
        JSON.stringify(reminder),
      );
    })();
    tellOtherDevices(service, request, 'reminders');
    return { id };
  });

  app.delete<{ Params: { id: string } }>('/reminders/:id', (request, reply) => {
    const { owner, params } = request;
    // With the owner in the condition, somebody else's id is answered like an unknown one.
    const { changes } = db.prepare('delete from reminders where id = ? and owner = ?').run(params.id, owner);
    if (changes === 0) throw notFound();
    tellOtherDevices(service, request, 'reminders');
    return reply.code(204).send();
  });

  const timer = setInterval(() => fireDue(service), CHECK_MS);
  service.onClose(() => clearInterval(timer));
};

/** In the list first, so that a device without a socket finds it there. */
function fireDue(service: Service) {
  let due: ReminderRow[];
  try {
    // Marking and reading are one statement, so the next tick doesn't find the same rows again.
    // Reminders that fell due while nothing ran are caught by <= at the first tick.
    due = service.db
      .prepare<[number], ReminderRow>(
        `update reminders set status = 'fired' where status = 'scheduled' and fireAt <= ? returning *`,
      )
      .all(service.now());
  } catch {
    return; // on a full disk they stay due
  }
  for (const row of due) {
    try {
      service.push({ owner: row.owner }, isOff(service, row) ? cancel(service, row) : frameOf(service, row));
    } catch {
      // One that can't be read keeps nobody else from theirs.
    }
  }
}

/**
 * Without a fixture, or with one that isn't known, a reminder counts as still on.
 */
function isOff(service: Service, { json }: ReminderRow): boolean {
  const { fixtureId }: ReminderDto = JSON.parse(json);
  const match = fixtureId && knownFixture(service, fixtureId);
  return !!match && isCalledOff(match);
}

/**
 * The row is already 'fired' by now; this overwrites it.
 */
function cancel({ db }: Service, { id }: ReminderRow): ChangedFrame {
  db.prepare(`update reminders set status = 'cancelled' where id = ?`).run(id);
  return { t: 'changed', what: 'reminders' };
}

function frameOf(service: Service, { id, owner, json }: ReminderRow): ReminderFrame {
  const reminder: ReminderDto = JSON.parse(json);
  const { chosenChannelRef, autoSwitch, fireAt, leadTimeSec } = reminder;
  const [titleKey, names] = titleOf(service, reminder);
  // fireAt lies leadTimeSec before the start: 17:50:00Z with 600 gives 18:00:00.000Z.
  const startsAt = new Date(Date.parse(fireAt) + leadTimeSec * 1000).toISOString();
  const channel = channelOf(service, owner, reminder);
  return {
    t: 'reminder',
    reminderId: id,
    titleKey: `sync:reminder.${titleKey}`,
    titleParams: { ...names, startsAt, ...(channel && { channel: channel.name }) },
    chosenChannelRef: chosenChannelRef ?? null,
    autoSwitch,
    adult: channel?.adult,
  };
}

/** A phone has no catalog at hand to look it up in. */
const channelOf = (service: Service, owner: Owner, { chosenChannelRef }: ReminderDto) =>
  chosenChannelRef ? channelCard(service, owner, chosenChannelRef) : null;

/**
 * A known match comes before the title, and the title before the nameless fallback. The key is
 * only the last part; frameOf puts the prefix in front.
 */
function titleOf(
  service: Service,
  { fixtureId, epgRef, title }: ReminderDto,
): [key: string, names: Record<string, string>] {
  const match = fixtureId && knownFixture(service, fixtureId);
  if (match) return ['fixture', { home: match.homeTeam, away: match.awayTeam }];
  if (title) return [epgRef ? 'notify_title' : 'generic', { title }];
  return ['fallback', {}];
}

import { Refusal } from '../../account/Refusal';
import type { Asked } from '../../exchange/services/authenticatedRoute';
import { oncePerWorld } from '../../user/oncePerWorld';
import { type Message, type MessageGroup, messageGroups } from './message';

/** What everybody must hear of. */
const fixed: ReadonlySet<MessageGroup> = new Set(['system_msg', 'account_operation']);

interface Pause {
  group: MessageGroup;
  from: number;
  /** Still off without it. */
  to?: number;
}

/** By user, when they wanted no messages of a kind. */
const pausesIn = oncePerWorld(() => new Map<string, Pause[]>());

const pausesOf = ({ world, userId }: Asked, group: MessageGroup) =>
  (pausesIn(world).get(userId) ?? []).filter((pause) => pause.group === group);

const currentPause = (asked: Asked, group: MessageGroup) =>
  pausesOf(asked, group).find(({ to }) => to === undefined);

/** What comes while its kind is off is never written, so that it isn't there later either. */
export const isWanted = (asked: Asked, { group, time }: Message) =>
  !pausesOf(asked, group).some(({ from, to = Infinity }) => from < time && time <= to);

export const settingsOf = (asked: Asked) => ({
  list: messageGroups.map((group) => ({
    message_type: group,
    is_on: !currentPause(asked, group),
    is_fixed: fixed.has(group),
  })),
});

export const changeSetting = (asked: Asked) => {
  const { world, userId, exchange, body } = asked;
  const group = messageGroups.find((known) => known === body.message_type);
  if (!group || fixed.has(group)) throw new Refusal(-1, 'this kind of messages has no switch');
  const now = exchange.events.now();
  const pause = currentPause(asked, group);
  if (body.is_on && pause) pause.to = now;
  if (!body.is_on && !pause)
    pausesIn(world).set(userId, [...(pausesIn(world).get(userId) ?? []), { group, from: now }]);
  return {};
};

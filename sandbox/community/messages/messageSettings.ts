// Simulates the message settings of a user.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { type Message, type MessageGroup, messageGroups } from './message';

/** Groups that users can't turn off. */
const fixedGroups: ReadonlySet<MessageGroup> = new Set(['system_msg', 'account_operation']);

interface Pause {
  group: MessageGroup;
  from: number;
  /** Missing while the group is off. */
  to?: number;
}

/** Periods in which users had turned a group off. */
const pausesIn = oncePerWorld(() => new Map<string, Pause[]>());

const pausesOf = ({ world, userId }: RequestContext, group: MessageGroup) =>
  (pausesIn(world).get(userId) ?? []).filter((pause) => pause.group === group);

const currentPause = (context: RequestContext, group: MessageGroup) =>
  pausesOf(context, group).find(({ to }) => to === undefined);

/** Messages that arrive while their group is off never appear, even after it is turned on again. */
export const isDelivered = (context: RequestContext, { group, time }: Message) =>
  !pausesOf(context, group).some(({ from, to = Infinity }) => from < time && time <= to);

export const settingsOf = (context: RequestContext) => ({
  list: messageGroups.map((group) => ({
    message_type: group,
    is_on: !currentPause(context, group),
    is_fixed: fixedGroups.has(group),
  })),
});

export const changeSetting = (context: RequestContext) => {
  const { world, userId, exchange, body } = context;
  const group = messageGroups.find((candidate) => candidate === body.message_type);
  if (!group || fixedGroups.has(group))
    throw new RejectedRequestError(-1, 'this kind of messages has no switch');
  const now = exchange.events.now();
  const pause = currentPause(context, group);
  if (body.is_on && pause) pause.to = now;
  if (!body.is_on && !pause)
    pausesIn(world).set(userId, [...(pausesIn(world).get(userId) ?? []), { group, from: now }]);
  return {};
};

import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { AlreadyDoneError } from '@/bot/change/alreadyDone';
import { OrderGroupRenameOrder } from '@/bot/list/listRequests';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { change } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { queries } from '@/network/query/queries';
import { hosts, sendChange } from '@/network/request/requests';
import {
  type Group,
  groupEndedError,
  groupOutcomeOf,
  hasGroupedBot,
  membersKeyOf,
  runningOrders,
  explainRejection,
} from './runningGroups';

// Users can put several running bots into a group, which shows their total profit under one name. The bots trade as before.
//
// A group ends in one of two ways: the user dissolves it, and its bots continue, or all of its bots end. Another device can do that
// while a form is open here. `groupEndedError` then returns the error that says which of the two has happened.

const groupUrl = (path = '') => `${hosts().tradingBotApiHost}/order_group/${path}`;

/** Finds the group that a request created or changed before its response was lost. Unique, as a bot can only be in one group. */
const findGroup = ({ name, order_list }: Group) =>
  runningOrders().pipe(
    map((groups) => {
      const found = groups.find(
        ({ exchangeGroupOrder: group }) =>
          group?.name === name && membersKeyOf(group.group_sub_order_types) === membersKeyOf(order_list),
      );
      return found && { group_id: found.id };
    }),
  );

/** Sends the new name of a group. Views call `renameBot`, which also reports the outcome. */
export const renameGroup = (group: ExchangeOrder, name: string, requestId?: string) =>
  explainRejection(OrderGroupRenameOrder({ group_id: group.id, name }, requestId), (running) => {
    // Users can also rename groups that have ended. If this one had ended before, that isn't the reason of the rejection.
    if (!group.isRunning) return undefined;
    return groupEndedError(group, running);
  });

const reportGroupOutcome = (done: string) => (outcome: ChangeOutcome) => {
  void queries.refresh(botQueryKey);
  reportOutcome(done)(outcome);
};

/** Loads a group. Also stores it, as the form opens again with the latest contents if the group has changed. */
const loadGroup = (id: string) =>
  botOrders
    .storeFrom(runningOrders().pipe(map((orders) => ({ orders }))))
    .pipe(map(({ orders }) => orders.find((group) => group.id === id)));
const contentOf = ({ exchangeGroupOrder: group }: ExchangeOrder) => ({
  name: group?.name,
  members: membersKeyOf(group?.group_sub_order_types ?? []),
});

/**
 * Throws if the group has ended, as the server also accepts changes of such groups, without any effect. `dissolvedError` replaces
 * the usual error if the group was dissolved.
 */
const requireRunning = (group: ExchangeOrder, dissolvedError?: Error) =>
  runningOrders().pipe(
    map((running) => {
      const error = groupEndedError(group, running, dissolvedError);
      if (error) throw error;
    }),
  );

/** Puts running bots into a group, or changes the group that the form displayed. The bots continue as before. */
export const saveGroup = (group: Group, displayedGroup?: ExchangeOrder) => {
  const id = displayedGroup?.id;
  return change({
    lockKey: 'bot/group',
    kind: id ? `bot.group/${id}` : 'bot.group',
    choice: group,
    precondition: displayedGroup
      ? expectUnchanged({
          displayed: contentOf(displayedGroup),
          // A group that has ended counts as unchanged here, as `requireRunning` below throws a more specific error for it.
          load: () => loadGroup(displayedGroup.id).pipe(map((latest) => contentOf(latest ?? displayedGroup))),
        })
      : noPrecondition('creates a group'),
    steps: async (requested, { check, send }) => {
      if (displayedGroup) await check(() => requireRunning(displayedGroup));
      return send(
        (requestId) =>
          explainRejection(
            sendChange(groupUrl(id && `${id}/update/`), { ...requested }, { once: requestId }),
            // The usual reason: one of the bots is already in another group.
            (running) => hasGroupedBot(running, requested, id) && new Error($st('bot_group_taken')),
          ),
        () => findGroup(requested),
      );
    },
    onOutcome: reportGroupOutcome($st(id ? 'bot_group_changed' : 'bot_group_done')),
  });
};

/** Dissolves a group. Its bots continue separately. */
export const dissolveGroup = (group: ExchangeOrder) =>
  change({
    lockKey: 'bot/group',
    kind: 'bot.dissolveGroup',
    choice: { id: group.id },
    precondition: noPrecondition('the bots of a group continue, whichever they are'),
    steps: async (_, { check, send }) => {
      await check(() => requireRunning(group, new AlreadyDoneError($st('bot_group_dissolved'))));
      return send(
        (requestId) => sendChange(groupUrl(`${group.id}/dissolve/`), {}, { once: requestId }),
        () =>
          runningOrders().pipe(
            map((running) => (groupOutcomeOf(group, running) === 'dissolved' ? {} : undefined)),
          ),
      );
    },
    onOutcome: reportGroupOutcome($st('bot_group_dissolved')),
  });

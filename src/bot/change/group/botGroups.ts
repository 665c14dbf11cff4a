import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { AlreadyDoneError } from '@/bot/change/alreadyDone';
import { listingOf } from '@/bot/list/listings';
import { OrderGroupRenameOrder } from '@/bot/list/listRequests';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { change } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { queries } from '@/network/query/queries';
import { hosts, sendChange } from '@/network/request/requests';
import {
  type Group,
  groupEndedError,
  groupOutcomeOf,
  hasGroupedBot,
  membersKeyOf,
  runningOrders,
  withReason,
} from './runningGroups';

// Users can put several running bots into a group, which shows their total profit under one name. The bots trade as before.

const dollars: ReadonlySet<string> = new Set(dollarCoinsFor('earn'));

/** Groups can't contain other groups, nor copies of lead traders. */
export const canBeGrouped = ({ orderType }: ExchangeOrder): boolean => listingOf(orderType)?.joins !== 'none';

/** Reason why a bot can't join a group. Undefined if it can. */
export const groupProblem = (bot: ExchangeOrder): string | undefined => {
  const dual = toDualBot(bot);
  // A group's profit leaves out products in other coins, so their investment would appear as a loss.
  if (dual && !dollars.has(dual.currency)) return $st('no_support_bb_cycle_order');
  // Bots of some types can only join if they trade in USDT.
  return listingOf(bot.orderType)?.joins === 'inDollars' && bot.quote !== 'USDT'
    ? $st('no_support_bb_enhanced_aip_order')
    : undefined;
};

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
  withReason(
    OrderGroupRenameOrder({ group_id: group.id, name }, requestId),
    // Explains a rejection by the end of the group. Not if it had ended before, as such groups can be renamed, too.
    (running) => group.isRunning && groupEndedError(group, running),
  );

const reportGroupOutcome = (done: string) => (outcome: ChangeOutcome) => {
  void queries.refresh(botQueryKey);
  reportOutcome(done)(outcome);
};

/** Loads a group, and stores it: if the group has changed, the form opens again with the latest contents. */
const loadGroup = (id: string) =>
  botOrders
    .storeFrom(runningOrders().pipe(map((orders) => ({ orders }))))
    .pipe(map(({ orders }) => orders.find((group) => group.id === id)));
const contentOf = ({ exchangeGroupOrder: group }: ExchangeOrder) => ({
  name: group?.name,
  members: membersKeyOf(group?.group_sub_order_types ?? []),
});

/** The server also accepts changes of closed groups, which have no effect. */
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
          // `requireRunning` informs the user that the group no longer exists.
          load: () => loadGroup(displayedGroup.id).pipe(map((latest) => contentOf(latest ?? displayedGroup))),
        })
      : noPrecondition('creates a group'),
    steps: async (requested, { check, send }) => {
      if (displayedGroup) await check(() => requireRunning(displayedGroup));
      return send(
        (requestId) =>
          withReason(
            sendChange(groupUrl(id && `${id}/update/`), { ...requested }, { once: requestId }),
            // Explains a rejection: another group has one of the bots.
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

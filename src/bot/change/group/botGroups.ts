import { catchError, map, type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { AlreadyDoneError } from '@/bot/change/alreadyDone';
import { listingOf } from '@/bot/list/listings';
import { OrderGroupRenameOrder, queryAllRuningBotOrders } from '@/bot/list/listRequests';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { change, isUnknown } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { queries } from '@/network/query/queries';
import { hosts, sendChange } from '@/network/request/requests';

const dollars: ReadonlySet<string> = new Set(dollarCoinsFor('earn'));

/** Groups can't contain other groups, nor copies of lead traders. */
export const canBeGrouped = ({ orderType }: ExchangeOrder): boolean => listingOf(orderType)?.joins !== 'none';

/** Reason why a bot can't join a group. Undefined if it can. */
export const groupProblem = (bot: ExchangeOrder): string | undefined => {
  const dual = toDualBot(bot);
  // A group's profit leaves out products in other coins, so their investment would appear as a loss.
  if (dual && !dollars.has(dual.currency)) return $st('no_support_bb_cycle_order');
  return listingOf(bot.orderType)?.joins === 'inDollars' && bot.quote !== 'USDT'
    ? $st('no_support_bb_enhanced_aip_order')
    : undefined;
};

interface Group {
  name: string;
  order_list: readonly { hm_order_id: string; hm_order_type: string }[];
}

const groupUrl = (path = '') => `${hosts().tradingBotApiHost}/order_group/${path}`;
const runningGroups = () => queryAllRuningBotOrders({ orderTypes: [ExchangeOrderType.order_group] });
/** Ids of the bots in a group's `group_sub_order_types` or in the `order_list` of a request, as one text for comparison. */
const idsIn = (bots: readonly { hm_order_id?: string }[]) =>
  bots
    .map(({ hm_order_id }) => hm_order_id)
    .toSorted()
    .join();

/** Finds the group that a request created or changed before its response was lost. Unique, as a bot can only be in one group. */
const findGroup = ({ name, order_list }: Group) =>
  runningGroups().pipe(
    map((groups) => {
      const found = groups.find(
        ({ exchangeGroupOrder: group }) =>
          group?.name === name && idsIn(group.group_sub_order_types) === idsIn(order_list),
      );
      return found && { group_id: found.id };
    }),
  );

/** Explains a rejection, for which the server returns no specific code, by the current groups. */
const withReason = <Result>(
  request: Observable<Result>,
  findReason: (groups: readonly ExchangeOrder[]) => Error | false,
): Observable<Result> =>
  request.pipe(
    catchError((error: unknown) => {
      if (isUnknown(error)) throw error;
      return runningGroups().pipe(
        catchError(() => of(undefined)),
        map((groups) => {
          throw (groups && findReason(groups)) || error;
        }),
      );
    }),
  );

const includesGroup = (groups: readonly ExchangeOrder[], id: string) =>
  groups.some((group) => group.id === id);
const hasGroupedBot = (groups: readonly ExchangeOrder[], { order_list }: Group, id?: string) => {
  const otherGroups = groups.filter((group) => group.id !== id);
  const groupedBots = otherGroups.flatMap(
    ({ exchangeGroupOrder }) => exchangeGroupOrder?.group_sub_order_types ?? [],
  );
  return order_list.some((bot) => groupedBots.some(({ hm_order_id }) => hm_order_id === bot.hm_order_id));
};

/** Sends the new name of a group. Views call `renameBot`, which also reports the outcome. */
export const renameGroup = ({ id, isRunning }: ExchangeOrder, name: string, requestId?: string) =>
  withReason(
    OrderGroupRenameOrder({ group_id: id, name }, requestId),
    // Only running groups are searched, so a closed one is always missing.
    (groups) => isRunning && !includesGroup(groups, id) && new Error($st('bot_group_gone')),
  );

const reportGroupOutcome = (done: string) => (outcome: ChangeOutcome) => {
  void queries.refresh(botQueryKey);
  reportOutcome(done)(outcome);
};

/** Loads a group, and stores it: if the group has changed, the form opens again with the latest contents. */
const loadGroup = (id: string) =>
  botOrders
    .ask(runningGroups().pipe(map((orders) => ({ orders }))))
    .pipe(map(({ orders }) => orders.find((group) => group.id === id)));
const contentOf = ({ exchangeGroupOrder: group }: ExchangeOrder) => ({
  name: group?.name,
  members: idsIn(group?.group_sub_order_types ?? []),
});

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
          // The server's rejection informs the user that the group no longer exists.
          load: () => loadGroup(displayedGroup.id).pipe(map((latest) => contentOf(latest ?? displayedGroup))),
        })
      : noPrecondition('creates a group'),
    steps: (requested, { send }) =>
      send(
        (requestId) =>
          withReason(
            sendChange(groupUrl(id && `${id}/update/`), { ...requested }, { once: requestId }),
            (groups) => {
              if (id && !includesGroup(groups, id)) return new Error($st('bot_group_gone'));
              return hasGroupedBot(groups, requested, id) && new Error($st('bot_group_taken'));
            },
          ),
        () => findGroup(requested),
      ),
    onOutcome: reportGroupOutcome($st(id ? 'bot_group_changed' : 'bot_group_done')),
  });
};

/** Dissolves a group. Its bots continue separately. */
export const dissolveGroup = ({ id }: ExchangeOrder) =>
  change({
    lockKey: 'bot/group',
    kind: 'bot.dissolveGroup',
    choice: { id },
    precondition: noPrecondition('the bots of a group continue, whichever they are'),
    steps: (_, { send }) =>
      send(
        (requestId) =>
          withReason(
            sendChange(groupUrl(`${id}/dissolve/`), {}, { once: requestId }),
            (groups) => !includesGroup(groups, id) && new AlreadyDoneError($st('bot_group_dissolved')),
          ),
        () => runningGroups().pipe(map((groups) => (includesGroup(groups, id) ? undefined : {}))),
      ),
    onOutcome: reportGroupOutcome($st('bot_group_dissolved')),
  });

import { catchError, map, type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { queryAllRuningBotOrders } from '@/bot/list/listRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isUnknown } from '@/change/change';

// The user's groups of bots as they are on the server, to check and explain the changes in `botGroups`.

export interface Group {
  name: string;
  order_list: readonly { hm_order_id: string; hm_order_type: string }[];
}

/** Running groups, and the bots outside of them. */
export const runningOrders = () => queryAllRuningBotOrders({ include_dual_auto: true });
/** Sorted ids of a group's bots, as one text for comparing the `order_list` of a request with a record. */
export const membersKeyOf = (bots: readonly { hm_order_id?: string }[]) =>
  bots
    .map(({ hm_order_id }) => hm_order_id)
    .toSorted()
    .join();

/** Ids of the bots in these groups. */
const memberIdsOf = (groups: readonly ExchangeOrder[]): string[] =>
  groups.flatMap(({ exchangeGroupOrder }) =>
    (exchangeGroupOrder?.group_sub_order_types ?? []).flatMap(({ hm_order_id }) => hm_order_id ?? []),
  );

/**
 * What has happened to a group that no longer exists: `dissolved` if its bots continue, alone or in another group, `closed` if they
 * have ended, too. Undefined while the group exists.
 */
export const groupOutcomeOf = (
  { id, exchangeGroupOrder: group }: ExchangeOrder,
  running: readonly ExchangeOrder[],
): 'dissolved' | 'closed' | undefined => {
  // `running` lists groups without the bots in them.
  const ids = new Set([...running.map((order) => order.id), ...memberIdsOf(running)]);
  if (ids.has(id)) return undefined;
  return group?.group_sub_order_types.some(({ hm_order_id = '' }) => ids.has(hm_order_id))
    ? 'dissolved'
    : 'closed';
};

/** Whether one of the bots is already in another group than `id`. */
export const hasGroupedBot = (groups: readonly ExchangeOrder[], { order_list }: Group, id?: string) => {
  const groupedBots = new Set(memberIdsOf(groups.filter((group) => group.id !== id)));
  return order_list.some(({ hm_order_id }) => groupedBots.has(hm_order_id));
};

/** Error text for a change of a group that no longer exists. Undefined while it exists. */
export const groupEndedError = (
  group: ExchangeOrder,
  running: readonly ExchangeOrder[],
  dissolvedError = new Error($st('bot_group_gone')),
) => {
  const outcome = groupOutcomeOf(group, running);
  if (outcome === undefined) return undefined;
  return outcome === 'closed' ? new Error($st('bot_group_closed')) : dissolvedError;
};

/**
 * Replaces the error of a rejected request by a specific one, as the server sends no reason. `findReason` finds it in the groups
 * that are running now. Without a result, the server's error stays.
 */
export const explainRejection = <Result>(
  request: Observable<Result>,
  findReason: (running: readonly ExchangeOrder[]) => Error | false | undefined,
): Observable<Result> =>
  request.pipe(
    catchError((error: unknown) => {
      // The response was lost, so the change may have been made. There is no rejection to explain.
      if (isUnknown(error)) throw error;
      return runningOrders().pipe(
        catchError(() => of(undefined)),
        map((running) => {
          const reason = running && findReason(running);
          throw reason || error;
        }),
      );
    }),
  );

import { catchError, firstValueFrom, map, type Observable, of, throwError } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { $st } from '@/base/texts/translate';
import { pairsIn } from '@/bot/orders/strategyFields';
import { change, type ChangeTools, isUnknown } from '@/change/change';
import { NothingSentError } from '@/change/NothingSentError';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { useTimeUpdatedAt } from '@/component/hooks/timing';
import { toast } from '@/component/toast/toast';
import { coinName } from '@/market/pair/coinName';
import { toNumberOrZero, toTimestamp } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import type { Pair, Strategy } from './strategy';
import { queryStrategySubscriptionInfo, updateSubscribeStrategySignals } from './strategyRequests';

/** A user's subscription to the trading strategy of an expert. Its alerts notify the user of new signals. */
export interface Subscription {
  /** Pairs with alerts turned on. */
  pairs: readonly Pair[];
  /** Milliseconds; 0 if unlimited. */
  endTime: number;
}

/** Emits undefined if there is no subscription, for which the servers return an error. Fails if there was no response. */
export const readSubscription = (id: string): Observable<Subscription | undefined> =>
  queryStrategySubscriptionInfo(id).pipe(
    map(({ symbols, expired_at }) => ({
      pairs: pairsIn(symbols),
      endTime: toNumberOrZero(toTimestamp(expired_at)),
    })),
    catchError((error: unknown) => (isUnknown(error) ? throwError(() => error) : of(undefined))),
  );

export const isSubscriptionActive = (subscription: Subscription | undefined): subscription is Subscription =>
  subscription !== undefined &&
  (subscription.endTime === 0 || subscription.endTime > now()) &&
  subscription.pairs.length > 0;

export const strategyLockKey = (id: string) => `strategy/${id}`;

const keyOf = (id: string) => ['subscription', id];

/** Also renders again when the subscription ends. */
export const useSubscription = (id: string) => {
  const userId = useAccountInfoUserId();
  const query = useQuery({
    key: keyOf(id),
    queryFn: () => readSubscription(id),
    enabled: userId !== undefined && id !== '',
  });
  useTimeUpdatedAt([query.data?.endTime ?? Number.NaN]);
  return query;
};

/**
 * Sends the pairs with alerts, then waits for the updated subscription. Without waiting, the views would show the old state again for a
 * moment. `isExpected`: whether a subscription shows that the request has succeeded, in case its response is lost.
 */
const sendAndRefresh = async (
  { send: sendOnce }: ChangeTools,
  id: string,
  pairs: readonly Pair[],
  isExpected: (found: Subscription | undefined) => boolean,
) => {
  const result = await sendOnce(
    (requestId) => updateSubscribeStrategySignals(id, pairs, requestId).pipe(map(() => true)),
    // After a lost response: emits true if the change has succeeded.
    () => readSubscription(id).pipe(map((found) => (isExpected(found) ? true : undefined))),
  );
  await queries.refresh(keyOf(id));
  return result;
};

/** Compares only the base coins, as alerts are turned on and off by coin. */
export const includesPair = (pairs: readonly Pair[], { base }: Pick<Pair, 'base'>): boolean =>
  pairs.some((pair) => pair.base === base);

/**
 * Starts or renews a subscription, with the pairs of the previous one or with all. `onRejected` has to show the failure if the
 * server rejects the subscription.
 */
export const subscribe = ({ id, pairsWithAlerts }: Strategy, onRejected: () => void) =>
  change({
    lockKey: strategyLockKey(id),
    kind: 'community.subscribe',
    choice: { pairs: pairsWithAlerts },
    precondition: noPrecondition('keeps the coins of an earlier subscription, which is loaded before'),
    steps: async (choice, tools) => {
      const previous = await firstValueFrom(readSubscription(id));
      const nextPairs = previous?.pairs.length ? previous.pairs : choice.pairs;
      return sendAndRefresh(tools, id, nextPairs, isSubscriptionActive);
    },
    onOutcome: (outcome) => {
      // A `NothingSentError` isn't from the server: another tab is changing the subscription. `reportSubscription` shows its message.
      const isRejectedByServer =
        outcome.status === 'rejected' && !(outcome.error instanceof NothingSentError);
      if (isRejectedByServer) onRejected();
      else reportSubscription($st('strategy_subscribed'))(outcome);
    },
  });

/** The user has tried to turn off the alerts of the only remaining coin. */
class LastAlertError extends NothingSentError {
  constructor() {
    super($st('copy_trade_indicator_coin_change_sub_coins_none_error'));
  }
}

const reportSubscription = (successText: string) => (outcome: ChangeOutcome) => {
  if (outcome.status === 'accepted') toast(successText);
  if (outcome.status === 'unknown') toast($st('change_unknown'), 4000);
  if (outcome.status !== 'rejected') return;
  const { error } = outcome;
  // `order_name_change_failed` is a general text: "That didn't work. Please try again."
  toast(error instanceof NothingSentError ? error.message : $st('order_name_change_failed'), 4000);
};

/**
 * Turns the alerts of one coin on or off. The servers accept only the whole list, so it is loaded right before: another phone, or
 * the previous tap, may have changed it.
 */
export const switchAlert = ({ id }: Strategy, pair: Pair, shouldNotify: boolean) =>
  change({
    lockKey: strategyLockKey(id),
    kind: `community.alert/${pair.base}`,
    choice: { pair, isWanted: shouldNotify },
    precondition: noPrecondition('changes one coin of the list, which is loaded before'),
    steps: async (choice, tools) => {
      const subscription = await firstValueFrom(readSubscription(id));
      if (!subscription) {
        // The subscription has ended since the page loaded it. The page then offers a new one.
        await queries.refresh(keyOf(id));
        throw new Error('not subscribed');
      }
      const otherPairs = subscription.pairs.filter(({ base }) => base !== choice.pair.base);
      const nextPairs = choice.isWanted ? [...otherPairs, choice.pair] : otherPairs;
      if (!nextPairs.length) throw new LastAlertError();
      return sendAndRefresh(
        tools,
        id,
        nextPairs,
        (found) => found !== undefined && includesPair(found.pairs, choice.pair) === choice.isWanted,
      );
    },
    onOutcome: reportSubscription(
      $st(
        shouldNotify
          ? 'copy_trade_indicator_coin_notification_sub'
          : 'copy_trade_indicator_coin_notification_un_sub',
        { base: coinName(pair.base) },
      ),
    ),
  });

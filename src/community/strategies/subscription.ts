import { catchError, firstValueFrom, map, type Observable, of, throwError } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { $st } from '@/base/texts/translate';
import { pairsIn } from '@/bot/orders/strategyFields';
import { basisNotDeclared } from '@/change/basis';
import { change, isUnknown, type Tools } from '@/change/change';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { numberOf, timeOf } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { queryStrategySubscriptionInfo, updateSubscribeStrategySignals } from './signals';
import type { Pair, Strategy } from './strategy';

export interface Subscription {
  /** Those whose alerts are on. */
  pairs: readonly Pair[];
  /** Milliseconds; 0 where it has no end. */
  until: number;
}

/** Nothing where there is none, which the servers tell by a refusal. Without an answer, nobody knows. */
export const readSubscription = (id: string): Observable<Subscription | undefined> =>
  queryStrategySubscriptionInfo(id).pipe(
    map(({ symbols, expired_at }) => ({ pairs: pairsIn(symbols), until: numberOf(timeOf(expired_at)) })),
    catchError((error: unknown) => (isUnknown(error) ? throwError(() => error) : of(undefined))),
  );

export const isRunning = (subscription: Subscription | undefined): subscription is Subscription =>
  subscription !== undefined &&
  (subscription.until === 0 || subscription.until > now()) &&
  subscription.pairs.length > 0;

export const thingOfStrategy = (id: string) => `strategy/${id}`;

const keyOf = (id: string) => ['subscription', id];

export const useSubscription = (id: string) => {
  const userId = useAccountInfoUserId();
  return useQuery({
    key: keyOf(id),
    ask: () => readSubscription(id),
    enabled: userId !== undefined && id !== '',
  });
};

/** The change is over once its views show it: they would fall back to what was before. */
const send = async (
  { send: sendOnce }: Tools,
  id: string,
  pairs: readonly Pair[],
  isSo: (found: Subscription | undefined) => boolean,
) => {
  const reply = await sendOnce(
    (once) => updateSubscribeStrategySignals(id, pairs, once).pipe(map(() => true)),
    () => readSubscription(id).pipe(map((found) => (isSo(found) ? true : undefined))),
  );
  await queries.refresh(keyOf(id));
  return reply;
};

export const isOn = (pairs: readonly Pair[], { base }: Pick<Pair, 'base'>): boolean =>
  pairs.some((pair) => pair.base === base);

/** Begins or renews a subscription: with the coins of the earlier one, or with all. */
export const subscribe = ({ id, pairs }: Strategy, tellRefusal: () => void) =>
  change({
    lockKey: thingOfStrategy(id),
    what: 'community.subscribe',
    choice: { pairs },
    basis: basisNotDeclared,
    steps: async (choice, tools) => {
      const earlier = await firstValueFrom(readSubscription(id));
      const wanted = earlier?.pairs.length ? earlier.pairs : choice.pairs;
      return send(tools, id, wanted, isRunning);
    },
    tell: (end) => {
      if (end.end === 'refused') tellRefusal();
      else tellOf($st('strategy_subscribed'))(end);
    },
  });

class LastAlert extends Error {}

const tellOf = (accepted: string) => (end: ChangeOutcome) => {
  if (end.end === 'accepted') toast(accepted);
  if (end.end === 'unknown') toast($st('community_unknown'), 4000);
  if (end.end !== 'refused') return;
  const isLast = end.error instanceof LastAlert;
  toast(
    $st(isLast ? 'copy_trade_indicator_coin_change_sub_coins_none_error' : 'order_name_change_failed'),
    4000,
  );
};

/**
 * Turns the alerts of one coin on or off. The servers only take the whole list: it is read anew before, so that nothing is
 * lost that was chosen elsewhere, or by the tap before.
 */
export const switchAlert = ({ id }: Strategy, pair: Pair, isWanted: boolean) =>
  change({
    lockKey: thingOfStrategy(id),
    what: `community.alert/${pair.base}`,
    choice: { pair, isWanted },
    basis: basisNotDeclared,
    steps: async (choice, tools) => {
      const subscription = await firstValueFrom(readSubscription(id));
      if (!subscription) throw new Error('not subscribed');
      const others = subscription.pairs.filter(({ base }) => base !== choice.pair.base);
      const wanted = choice.isWanted ? [...others, choice.pair] : others;
      if (!wanted.length) throw new LastAlert();
      return send(
        tools,
        id,
        wanted,
        (found) => found !== undefined && isOn(found.pairs, choice.pair) === choice.isWanted,
      );
    },
    tell: tellOf(
      $st(
        isWanted
          ? 'copy_trade_indicator_coin_notification_sub'
          : 'copy_trade_indicator_coin_notification_un_sub',
        { base: pair.base },
      ),
    ),
  });

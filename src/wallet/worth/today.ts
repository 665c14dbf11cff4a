import {
  combineLatest,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  merge,
  of,
  retry,
  share,
  skip,
  startWith,
  Subject,
  switchMap,
  tap,
  throttle,
  timer,
} from 'rxjs';
import { createUserValue, useUserValue } from '@/base/store/userValue';
import { localeData } from '@/base/texts/localeData';
import { now } from '@/network/clock/now';
import { minute, second } from '@/network/clock/spans';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { useBalancePolling } from '@/wallet/balances/balancePace';
import type { CoinRow, FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';
import { dailyProfitOf, valuesInDollars } from './dailyProfit';

/**
 * Text with the amounts of all coins, to detect deposits and withdrawals. Without the amounts in bots and earn products: some
 * servers calculate them from prices, so they change all the time.
 */
const amountsKeyOf = ({ bot_account, trader_account }: FullBalanceSnapshot) =>
  JSON.stringify(
    [bot_account, trader_account].map((account) =>
      account?.detail?.map(({ type, count, list }) => [
        type,
        count,
        (list as Partial<CoinRow>[] | undefined)?.map(({ coin, assets, debts }) => [coin, assets, debts]),
      ]),
    ),
  );

/** The start of the day depends on the time zone, but is always at a multiple of this interval. */
const checkInterval = 5 * minute;
/** Milliseconds until the server has recorded the value at the start of a day. */
const recordingTime = 10 * second;

const retryDelay = 15 * second;
/** Milliseconds after which statistics contain a deposit, if they lag behind the balances. */
const maxLag = 15 * second;

/** Statistics of the current day. Requested now, again after `maxLag`, and then each time at which a new day can have started. */
const dayStatistics = () => {
  const untilCheck = checkInterval - (now() % checkInterval) + recordingTime;
  return merge(of(0), timer(maxLag), timer(untilCheck, checkInterval)).pipe(
    switchMap(() => AssetAPILib.getBalancesStat$().pipe(retry({ delay: retryDelay }))),
  );
};

/**
 * Profit of the day. It needs the current total, which is polled with the balances, and the statistics of the day: the value at its
 * start, deposits and withdrawals.
 *
 * - If only prices have changed, the new total is combined with the known statistics.
 * - If an amount has changed, that can be a deposit, which the known statistics lack. No profit is emitted until new ones are
 *   loaded, so a deposit never appears as a profit.
 * - While an account is missing in the balances, the last profit stays.
 */
const today = createUserValue<ReturnType<typeof dailyProfitOf>>((lastProfit) => {
  const totals = fullBalanceOf(localeData.read().locale).values$.pipe(
    // `lastProfit` exists if this starts again after no view has shown the profit for a while. The first total is then an old one:
    // compared with new statistics, it would show deposits since then as a loss.
    skip(lastProfit ? 1 : 0),
    // A stored total may be from another day.
    filter(({ isStored }) => !isStored),
    map((snapshot) => ({
      values: valuesInDollars(snapshot),
      // `undefined` if the server couldn't load all accounts.
      amountsKey: snapshot.circuit_breaker_tag?.length ? undefined : amountsKeyOf(snapshot),
    })),
    filter(({ values }) => values !== undefined),
    // Between two responses, the account stream updates the amounts, but not the total. Such updates are ignored until the next
    // response, whose total includes them.
    distinctUntilChanged((last, next) => {
      const hasSameValues = JSON.stringify(last.values) === JSON.stringify(next.values);
      const hasSameCompleteness = Boolean(last.amountsKey) === Boolean(next.amountsKey);
      return hasSameValues && hasSameCompleteness;
    }),
    share(),
  );
  const amountChanges = totals.pipe(
    distinctUntilChanged((last, next) => last.amountsKey === next.amountsKey),
  );
  const profitCalculated = new Subject<void>();
  return amountChanges.pipe(
    // Each change requests new statistics, and cancels the last request. If changes are more frequent than responses, none would ever
    // arrive. So the latest change waits until the profit of the last one has been calculated. Without all accounts, there is none to
    // wait for.
    throttle(({ amountsKey }) => (amountsKey ? profitCalculated : EMPTY), { leading: true, trailing: true }),
    switchMap((first) => {
      // An account is missing: the last profit stays.
      if (!first.amountsKey) return EMPTY;
      const totalsOfSameAmounts = totals.pipe(
        filter(({ amountsKey }) => amountsKey === first.amountsKey),
        startWith(first),
      );
      return combineLatest([totalsOfSameAmounts, dayStatistics()]);
    }),
    map(([{ values }, statistics]) => values && dailyProfitOf(values, statistics)),
    tap(() => profitCalculated.next()),
  );
});

/** Today's profit in US dollars; `undefined` while loading. */
export const useTodayPnl = (isActive = true) => {
  useBalancePolling('always', isActive);
  return useUserValue(today, isActive);
};

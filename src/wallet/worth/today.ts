import {
  combineLatest,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  merge,
  type Observable,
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

const toTotal = (snapshot: FullBalanceSnapshot) => ({
  values: valuesInDollars(snapshot),
  // `undefined` if the server couldn't load all accounts.
  amountsKey: snapshot.circuit_breaker_tag?.length ? undefined : amountsKeyOf(snapshot),
});
type Total = ReturnType<typeof toTotal>;

/**
 * Between two responses, the account stream updates the amounts, but not the total. Such updates are ignored until the next
 * response, whose total includes them.
 */
const isSameTotal = (last: Total, next: Total) => {
  const hasSameValues = JSON.stringify(last.values) === JSON.stringify(next.values);
  const hasSameCompleteness = Boolean(last.amountsKey) === Boolean(next.amountsKey);
  return hasSameValues && hasSameCompleteness;
};

/** Totals of the current balances. `isRestart`: no view has shown the profit for a while. */
const watchTotals = ({ isRestart }: { isRestart: boolean }) => {
  const balances$ = fullBalanceOf(localeData.read().locale).values$;
  // After a restart, the first balances are old. Compared with new statistics, they would show deposits since then as a loss.
  const currentBalances$ = isRestart ? balances$.pipe(skip(1)) : balances$;
  return currentBalances$.pipe(
    // Stored balances may be from another day.
    filter(({ isStored }) => !isStored),
    map(toTotal),
    filter(({ values }) => values !== undefined),
    distinctUntilChanged(isSameTotal),
    share(),
  );
};

/**
 * Like `switchMap(watchProfit)`, but a new total waits until the profit of the last one has been calculated. If amounts change faster
 * than statistics load, `switchMap` alone would cancel each request before its response.
 */
const switchAfterProfit =
  <Profit>(watchProfit: (total: Total) => Observable<Profit>) =>
  (totals$: Observable<Total>): Observable<Profit> => {
    const profitCalculated$ = new Subject<void>();
    return totals$.pipe(
      // Without all accounts, no profit is calculated, so there is nothing to wait for.
      throttle(({ amountsKey }) => (amountsKey ? profitCalculated$ : EMPTY), {
        leading: true,
        trailing: true,
      }),
      switchMap(watchProfit),
      tap(() => profitCalculated$.next()),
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
  const totals$ = watchTotals({ isRestart: lastProfit !== undefined });

  /** Loads new statistics, and combines them with each total until an amount changes. */
  const watchProfit = (first: Total) => {
    const isAccountMissing = first.amountsKey === undefined;
    if (isAccountMissing) return EMPTY;
    const totalsOfSameAmounts$ = totals$.pipe(
      filter(({ amountsKey }) => amountsKey === first.amountsKey),
      startWith(first),
    );
    return combineLatest([totalsOfSameAmounts$, dayStatistics()]).pipe(
      map(([{ values }, statistics]) => values && dailyProfitOf(values, statistics)),
    );
  };

  const totalsWithNewAmounts$ = totals$.pipe(
    distinctUntilChanged((last, next) => last.amountsKey === next.amountsKey),
  );
  return totalsWithNewAmounts$.pipe(switchAfterProfit(watchProfit));
});

/** Today's profit in US dollars; `undefined` while loading. */
export const useTodayPnl = (isActive = true) => {
  useBalancePolling('always', isActive);
  return useUserValue(today, isActive);
};

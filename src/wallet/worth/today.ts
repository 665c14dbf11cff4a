import { distinctUntilChanged, EMPTY, filter, map, skip, Subject, switchMap, tap, throttle } from 'rxjs';
import { createUserValue, useUserValue } from '@/base/store/userValue';
import { localeData } from '@/base/texts/localeData';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { poll } from '@/network/request/requests';
import { AssetAPILib, type BalancesStat } from '@/wallet/balances/AssetAPILib';
import { useBalancePolling } from '@/wallet/balances/balancePace';
import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';
import { dollarsPerUSDT } from './accountCurrency';

/**
 * Profit of the day in US dollars, without deposits and withdrawals. `ratio` is its fraction of the value at the day's start.
 * `total` is the current value in US dollars.
 */
export const dailyProfitOf = (
  total: Numeric,
  { today_deposit_withdraw: transfers, today_init_balances: start }: BalancesStat,
) => {
  const startValue = new SafeDecimal(start.total_in_usd);
  const profit = new SafeDecimal(total)
    .minus(startValue)
    .minus(transfers.deposit_in_usd)
    .plus(transfers.withdraw_in_usd);
  // Without the initial total or the deposits, the result would be wrong.
  if (profit.isNaN()) return undefined;
  return {
    profit: profit.toFixed(),
    ratio: startValue.greaterThan(0) ? profit.dividedBy(startValue).toFixed() : undefined,
  };
};

/** Totals are in USDT, but the initial total of the day is in US dollars. */
const totalInDollars = ({ total_in_usdt: total, prices }: FullBalanceSnapshot) =>
  total === undefined ? undefined : new SafeDecimal(total).times(dollarsPerUSDT(prices)).toFixed();

const pollInterval = 15_000;

/**
 * Calculated from a total and the statistics requested for it, so that a deposit never appears as a profit. An unchanged total is
 * checked again regularly, as requests can fail and days end. While an account is missing in the balances ('late'), the last
 * result stays.
 */
const today = createUserValue<ReturnType<typeof dailyProfitOf>>((lastProfit) => {
  const responses = new Subject<unknown>();
  return fullBalanceOf(localeData.read().locale).values$.pipe(
    // After a pause, the first total is the cached one, which would show deposits since then as a loss.
    skip(lastProfit ? 1 : 0),
    // A stored total may be from another day.
    filter(({ isStored }) => !isStored),
    // Not empty if the server couldn't load all accounts.
    map((snapshot) => (snapshot.circuit_breaker_tag?.length ? 'late' : totalInDollars(snapshot))),
    filter((total) => total !== undefined),
    distinctUntilChanged(),
    // On a slow connection, totals change more often than requests complete. The next total waits, so that one can complete.
    // After 'late', nothing is requested, so the next total doesn't wait.
    throttle((total) => (total === 'late' ? EMPTY : responses), { leading: true, trailing: true }),
    switchMap((total) =>
      total === 'late'
        ? EMPTY
        : poll(pollInterval, AssetAPILib.getBalancesStat$).pipe(
            map((statistics) => dailyProfitOf(total, statistics)),
          ),
    ),
    tap((response) => responses.next(response)),
  );
});

/** Today's profit in US dollars; `undefined` while loading. */
export const useTodayPnl = (isActive = true) => {
  useBalancePolling('always', isActive);
  return useUserValue(today, isActive);
};

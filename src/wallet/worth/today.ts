import { distinctUntilChanged, EMPTY, filter, map, skip, Subject, switchMap, tap, throttle } from 'rxjs';
import { createUserValue, useUserValue } from '@/base/store/userValue';
import { localeData } from '@/base/texts/localeData';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { poll } from '@/network/request/requests';
import { AssetAPILib, type BalancesStat } from '@/wallet/balances/AssetAPILib';
import { useBalancePolling } from '@/wallet/balances/balancePace';
import { type FullBalanceSnapshot, spotGroups } from '@/wallet/balances/balanceRecords';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';
import { dollarsPerUSDT } from './accountCurrency';

/**
 * Profit of the day in US dollars, without deposits and withdrawals. `ratio` is its fraction of the value at the day's start.
 * `total` and `spot` are the current values of all accounts and of the spot account in US dollars.
 */
export const dailyProfitOf = (
  { total, spot }: { total: Numeric; spot: Numeric },
  { today_deposit_withdraw: transfers, today_init_balances: start }: BalancesStat,
) => {
  const startValue = new SafeDecimal(start.total_in_usd);
  const profit = new SafeDecimal(total)
    .minus(startValue)
    .minus(transfers.deposit_in_usd)
    .plus(transfers.withdraw_in_usd);
  // Without the initial total or the deposits, the result would be wrong.
  if (profit.isNaN()) return undefined;
  // Money that the user has moved there today is no profit.
  const elsewhere = new SafeDecimal(total)
    .minus(spot)
    .minus(start.finance_total_in_usd)
    .minus(transfers.finance_deposit_in_usd);
  return {
    profit: profit.toFixed(),
    /** Parts of the profit. Undefined if the server omits the values of the accounts. */
    parts: elsewhere.isNaN()
      ? undefined
      : { spot: profit.minus(elsewhere).toFixed(), elsewhere: elsewhere.toFixed() },
    ratio: startValue.greaterThan(0) ? profit.dividedBy(startValue).toFixed() : undefined,
  };
};

/** Values are in USDT, but those at the start of the day are in US dollars. */
const valuesInDollars = ({ total_in_usdt: total, prices, bot_account }: FullBalanceSnapshot) => {
  if (total === undefined) return undefined;
  const inDollars = (value: Numeric) => new SafeDecimal(value).times(dollarsPerUSDT(prices)).toFixed();
  const spotValues = (bot_account?.detail ?? [])
    .filter(({ type }) => spotGroups.includes(type))
    .map(({ total_in_usdt }) => orNaN(total_in_usdt));
  return {
    total: inDollars(total),
    spot: spotValues.length ? inDollars(SafeDecimal.sum(...spotValues)) : 'NaN',
  };
};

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
    map((snapshot) => (snapshot.circuit_breaker_tag?.length ? 'late' : valuesInDollars(snapshot))),
    filter((values) => values !== undefined),
    distinctUntilChanged((a, b) => JSON.stringify(a) === JSON.stringify(b)),
    // On a slow connection, totals change more often than requests complete. The next total waits, so that one can complete.
    // After 'late', nothing is requested, so the next total doesn't wait.
    throttle((values) => (values === 'late' ? EMPTY : responses), { leading: true, trailing: true }),
    switchMap((values) =>
      values === 'late'
        ? EMPTY
        : poll(pollInterval, AssetAPILib.getBalancesStat$).pipe(
            map((statistics) => dailyProfitOf(values, statistics)),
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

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
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { AssetAPILib, type BalancesStat } from '@/wallet/balances/AssetAPILib';
import { useBalancePolling } from '@/wallet/balances/balancePace';
import { type CoinRow, type FullBalanceSnapshot, spotGroups } from '@/wallet/balances/balanceRecords';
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
  // Profit outside of the spot account, which the server calls "finance". Money that the user has moved there today is no profit.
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

/** In all time zones, days start at a multiple of this. */
const checkInterval = 5 * minute;
/** Milliseconds until the server has recorded the value at the start of a day. */
const recordingTime = 10 * second;

const retryDelay = 15 * second;
/** Milliseconds after which statistics contain a deposit, if they lag behind the balances. */
const maxLag = 15 * second;

/** Statistics of the current day, requested now, once more in case they lag, and after each possible start of a day. */
const dayStatistics = () => {
  const untilCheck = checkInterval - (now() % checkInterval) + recordingTime;
  return merge(of(0), timer(maxLag), timer(untilCheck, checkInterval)).pipe(
    switchMap(() => AssetAPILib.getBalancesStat$().pipe(retry({ delay: retryDelay }))),
  );
};

/**
 * Profit of the day, calculated from each total and the statistics of the day. When an amount has changed, no profit is emitted
 * until new statistics are loaded, so that a deposit never appears as a profit. While an account is missing in the balances, the
 * last result stays.
 */
const today = createUserValue<ReturnType<typeof dailyProfitOf>>((lastProfit) => {
  const calculatedProfits = new Subject<unknown>();
  const totals = fullBalanceOf(localeData.read().locale).values$.pipe(
    // After a pause, the first total is the cached one, which would show deposits since then as a loss.
    skip(lastProfit ? 1 : 0),
    // A stored total may be from another day.
    filter(({ isStored }) => !isStored),
    map((snapshot) => ({
      values: valuesInDollars(snapshot),
      // `undefined` if the server couldn't load all accounts.
      amountsKey: snapshot.circuit_breaker_tag?.length ? undefined : amountsKeyOf(snapshot),
    })),
    filter(({ values }) => values !== undefined),
    // Ignores updates from the stream: they change amounts, but only the next response has the total that includes them.
    distinctUntilChanged((last, next) => {
      const hasSameValues = JSON.stringify(last.values) === JSON.stringify(next.values);
      const hasSameCompleteness = Boolean(last.amountsKey) === Boolean(next.amountsKey);
      return hasSameValues && hasSameCompleteness;
    }),
    share(),
  );
  const amountChanges = totals.pipe(
    distinctUntilChanged((last, next) => last.amountsKey === next.amountsKey),
    // On a slow connection, amounts can change more often than requests complete. The next change waits, so that one can complete.
    // While an account is missing, nothing is requested, so the next total doesn't wait.
    throttle(({ amountsKey }) => (amountsKey ? calculatedProfits : EMPTY), { leading: true, trailing: true }),
  );
  return amountChanges.pipe(
    switchMap((first) => {
      // The last profit stays.
      if (!first.amountsKey) return EMPTY;
      const totalsOfSameAmounts = totals.pipe(
        filter(({ amountsKey }) => amountsKey === first.amountsKey),
        startWith(first),
      );
      return combineLatest([totalsOfSameAmounts, dayStatistics()]);
    }),
    map(([{ values }, statistics]) => values && dailyProfitOf(values, statistics)),
    tap((profit) => calculatedProfits.next(profit)),
  );
});

/** Today's profit in US dollars; `undefined` while loading. */
export const useTodayPnl = (isActive = true) => {
  useBalancePolling('always', isActive);
  return useUserValue(today, isActive);
};

import { distinctUntilChanged, EMPTY, filter, map, skip, Subject, switchMap, tap, throttle } from 'rxjs';
import { createUserValue, useUserValue } from '@/base/store/userValue';
import { localeData } from '@/base/texts/localeData';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { poll } from '@/network/request/ask';
import { AssetAPILib, type BalancesStat } from '@/wallet/balances/AssetAPILib';
import { useBalancePace } from '@/wallet/balances/balancePace';
import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';
import { dollarsPerUSDT } from './accountCurrency';

/** What a day has brought: money that came in or went out is neither gain nor loss. */
export const gainOf = (
  total: Numeric,
  { today_deposit_withdraw: moved, today_init_balances: began }: BalancesStat,
) => {
  const before = new SafeDecimal(began.total_in_usd);
  const gain = new SafeDecimal(total).minus(before).minus(moved.deposit_in_usd).plus(moved.withdraw_in_usd);
  // Without a start, all that the user has would read as a gain; without what came in, so would that.
  if (gain.isNaN()) return undefined;
  return {
    gain: gain.toFixed(),
    ratio: before.greaterThan(0) ? gain.dividedBy(before).toFixed() : undefined,
  };
};

/** The day began in dollars, while totals count USDT. */
const inDollars = ({ total_in_usdt: total, prices }: FullBalanceSnapshot) =>
  total === undefined ? undefined : new SafeDecimal(total).times(dollarsPerUSDT(prices)).toFixed();

const period = 15_000;

/**
 * Worked out from a total and a day that belong together: a deposit never shows as a gain in between. A total that stays
 * the same is looked at again now and then, as the answer may have failed, and days end. While an account answers late,
 * nobody knows what has come and gone: the gain stays as it was.
 */
const today = createUserValue<ReturnType<typeof gainOf>>((last) => {
  const answers = new Subject<unknown>();
  return fullBalanceOf(localeData.read().locale).values$.pipe(
    // Who comes back has the total from before: what has come in since would pass for a loss.
    skip(last ? 1 : 0),
    // Of an earlier day, it would pass for a gain or a loss of this one.
    filter(({ isStored }) => !isStored),
    map((snapshot) => (snapshot.circuit_breaker_tag?.length ? 'late' : inDollars(snapshot))),
    filter((total) => total !== undefined),
    distinctUntilChanged(),
    // On a slow line the next total is there before the answer for this one: it waits, or there would never be any.
    throttle((total) => (total === 'late' ? EMPTY : answers), { leading: true, trailing: true }),
    switchMap((total) =>
      total === 'late'
        ? EMPTY
        : poll(period, AssetAPILib.getBalancesStat$).pipe(map((day) => gainOf(total, day))),
    ),
    tap((answer) => answers.next(answer)),
  );
});

/** Today's profit and loss in US dollars; nothing until it is known. */
export const useTodayPnl = (isActive = true) => {
  useBalancePace('always', isActive);
  return useUserValue(today, isActive);
};

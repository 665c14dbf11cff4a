import { catchError, distinctUntilChanged, EMPTY, exhaustMap, map } from 'rxjs';
import { createUserValue, useUserValue } from '@/base/store/userValue';
import { localeData } from '@/base/texts/localeData';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Fields } from '@/trade_api/requests';
import { AssetAPILib, type BalancesStat } from './AssetAPILib';
import { fullBalanceOf } from './fullBalance';

const amountOf = (fields: Fields | undefined, name: string) => new SafeDecimal(fields?.[name] as Numeric);

/** What a day has brought: money that came in or went out is neither gain nor loss. */
export const gainOf = (
  total: Numeric,
  { today_deposit_withdraw: moved, today_init_balances: began }: BalancesStat,
) => {
  const before = amountOf(began, 'total_in_usd');
  const gain = new SafeDecimal(total)
    .minus(before)
    .minus(amountOf(moved, 'deposit_in_usd'))
    .plus(amountOf(moved, 'withdraw_in_usd'));
  return {
    gain: gain.toFixed(),
    ratio: before.greaterThan(0) ? gain.dividedBy(before).toFixed() : undefined,
  };
};

/** Worked out from a total and a day that belong together: a deposit never shows as a gain in between. */
const today = createUserValue(() =>
  fullBalanceOf(localeData.read().locale).values$.pipe(
    map(({ total_in_usdt }) => total_in_usdt),
    distinctUntilChanged(),
    exhaustMap((total) =>
      total === undefined
        ? EMPTY
        : AssetAPILib.getBalancesStat$().pipe(
            map((day) => gainOf(total, day)),
            catchError(() => EMPTY),
          ),
    ),
  ),
);

/** Today's profit and loss in US dollars; nothing until it is known. */
export const useTodayPnl = (isActive = true) => useUserValue(today, isActive);

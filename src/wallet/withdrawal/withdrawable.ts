import { useLocale } from '@/base/texts/translate';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { leverageConvert } from '@/wallet/balances/sections';
import { spotRowsOf, unlistedAmount } from '@/wallet/balances/spotRows';

/** How much of a coin can be withdrawn, as a decimal text. */
interface WithdrawableRow {
  base: string;
  available: string;
  /** Of one coin; nothing where it has no price. */
  USDPrice?: Numeric;
}

const textOf = (amount?: Numeric) => new SafeDecimal(orNaN(amount)).toFixed();

/** Whether the balances are still awaited, and a row for each coin that the user holds. */
export const useDWCoinsBalance = (): [isLoading: boolean, rows: WithdrawableRow[] | undefined] => {
  const snapshot = useBalancesFull(useLocale());
  const rows = spotRowsOf(snapshot)?.map(({ coin, free }) => ({
    base: coin,
    available: textOf(free),
    USDPrice: snapshot?.prices?.[coin]?.price_in_usd,
  }));
  return [rows === undefined, rows];
};

/** Young deposits can be traded at once, but leave only after some days: this holds back what exceeds `tPlusNAmount`. */
export const holdBack = (available: string, tPlusNAmount?: number | string) => {
  if (tPlusNAmount === undefined || !new SafeDecimal(tPlusNAmount).lessThan(available))
    return { available, tPlusNLimit: '0' };
  return {
    available: textOf(tPlusNAmount),
    tPlusNLimit: new SafeDecimal(available).minus(tPlusNAmount).toFixed(),
  };
};

/**
 * What the user can withdraw of a coin, and how much is held back; nothing until the servers have answered. "NaN" where they
 * didn't tell: who types an amount can send it all the same, as the servers know what is there.
 */
export const useDWCoinBalance = (coin: string, { tPlusNAmount }: { tPlusNAmount?: number | string } = {}) => {
  const snapshot = useBalancesFull(useLocale());
  const [, rows] = useDWCoinsBalance();
  const row = rows?.find(({ base }) => leverageConvert(base) === leverageConvert(coin));
  const available = rows ? (row?.available ?? textOf(unlistedAmount(snapshot))) : 'NaN';
  return snapshot ? holdBack(available, tPlusNAmount) : undefined;
};

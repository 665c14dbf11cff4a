import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Slices of the ring chart. The last one combines all further coins. */
const MaxCoinPieCount = 7;

interface CoinWithValue {
  coin: string;
  /** Value of the balance, not the price of one coin. */
  price_in_usd?: Numeric;
}

export interface CoinShare {
  /** `undefined` for the combined slice. */
  coin?: string;
  /** Percent, with up to two decimals. */
  value: number;
  /** Value in US dollars. */
  price_in_usd: string;
}

/**
 * Shares of the coins in an account, without debts and coins that have no price. Empty if there is no value. `rows` are sorted by
 * value, and can be only the first page of the account's coins. `accountValue` also includes the others, less all debts. It is
 * undefined while loading.
 */
export const sharesOf = (rows: readonly CoinWithValue[], accountValue: Numeric = 0): CoinShare[] => {
  const pricedCoins = rows.flatMap(({ coin, price_in_usd }) =>
    price_in_usd === undefined ? [] : [{ coin, coinValue: new SafeDecimal(price_in_usd) }],
  );
  const coinsWithValue = pricedCoins.filter(({ coinValue }) => !coinValue.isNegative());
  const debts = pricedCoins.filter(({ coinValue }) => coinValue.isNegative());
  const debtValue = SafeDecimal.sum(0, ...debts.map(({ coinValue }) => coinValue));
  // Debts are negative, so this adds them again.
  const valueBeforeDebts = new SafeDecimal(accountValue).minus(debtValue);
  if (!valueBeforeDebts.greaterThan(0)) return [];
  const shares = coinsWithValue.slice(0, MaxCoinPieCount - 1).map(({ coin, coinValue }): CoinShare => {
    const value = coinValue
      .dividedBy(valueBeforeDebts)
      .times(100)
      .toDecimalPlaces(2, SafeDecimal.ROUND_HALF_UP)
      .toNumber();
    return { coin, value, price_in_usd: coinValue.toFixed() };
  });
  if (coinsWithValue.length < MaxCoinPieCount) return shares;
  const remainderOf = (start: Numeric, amountOf: (share: CoinShare) => Numeric) =>
    shares.reduce((remaining, share) => remaining.minus(amountOf(share)), new SafeDecimal(start));
  return [
    ...shares,
    {
      value: remainderOf(100, ({ value }) => value)
        .toDecimalPlaces(2, SafeDecimal.ROUND_HALF_UP)
        .toNumber(),
      price_in_usd: remainderOf(valueBeforeDebts, ({ price_in_usd }) => price_in_usd).toFixed(),
    },
  ];
};

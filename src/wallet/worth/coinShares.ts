import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Slices of the ring chart. The last one combines all further coins. */
const MaxCoinPieCount = 7;

interface Valued {
  coin: string;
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

/** Shares of coins in a total, without coins that have no price. Empty if the total is 0. */
export const sharesOf = (rows: readonly Valued[], total: Numeric = 0): CoinShare[] => {
  if (!new SafeDecimal(total).greaterThan(0)) return [];
  const valued = rows.flatMap(({ coin, price_in_usd }) =>
    price_in_usd === undefined ? [] : [{ coin, worth: new SafeDecimal(price_in_usd) }],
  );
  const shares = valued.slice(0, MaxCoinPieCount - 1).map(({ coin, worth }): CoinShare => {
    const value = worth.dividedBy(total).times(100).toDecimalPlaces(2, SafeDecimal.ROUND_HALF_UP).toNumber();
    return { coin, value, price_in_usd: worth.toFixed() };
  });
  if (valued.length < MaxCoinPieCount) return shares;
  const rest = (start: Numeric, part: (share: CoinShare) => Numeric) =>
    shares.reduce((remaining, share) => remaining.minus(part(share)), new SafeDecimal(start));
  return [
    ...shares,
    {
      value: rest(100, ({ value }) => value)
        .toDecimalPlaces(2, SafeDecimal.ROUND_HALF_UP)
        .toNumber(),
      price_in_usd: rest(total, ({ price_in_usd }) => price_in_usd).toFixed(),
    },
  ];
};

import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** A ring shows so many slices; the last one stands for all further coins. */
const MaxCoinPieCount = 7;

interface Valued {
  coin: string;
  price_in_usd?: Numeric;
}

export interface CoinShare {
  /** Nothing for all further coins together. */
  coin?: string;
  /** In percent, with at most two decimals. */
  value: number;
  /** In US dollars. */
  price_in_usd: string;
}

/** How a total is divided between coins. None of a total of nothing has a share, and neither has a coin without a price. */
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
    shares.reduce((left, share) => left.minus(part(share)), new SafeDecimal(start));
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

import { map, type Observable } from 'rxjs';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Candle } from '@/market/chart/candles/Candle';
import { pastPrices } from '@/market/chart/candles/pastPrices';
import { type CoinCap, getCoinCapList } from '@/market/ranking/coinCapRequests';
import { RWAUtils } from '@/market/tags/tagPredicates';
import { minute } from '@/network/clock/spans';
import { isDollar } from '@/network/edition/dollarCoins';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { type CoinShare, equalShares, sharesByWeight } from './shares';

/** A suggested portfolio of the most valuable coins. */
export interface CoinIndex {
  /** Weighting and number of coins, such as "byValue5". */
  key: string;
  coins: readonly CoinShare[];
}

export interface CoinIndexes {
  /** Weighted by market value. */
  byValue: CoinIndex[];
  equal: CoinIndex[];
}

/** Number of requested coins. Some can't be traded here, or are dollar coins. */
const requestedCount = 50;

/** Excludes leveraged tokens, dollar coins, and real-world assets such as tokenized stocks. */
const canBeIncluded = (coin: string, quote: string): boolean => {
  const pair = SymbolDataProvider.getSymbol(`${coin}/${quote}`);
  return pair !== undefined && !pair.isLeverage && !isDollar(coin) && !RWAUtils.isRWA(pair);
};

/** Creates the suggested portfolios. `caps`: coins with their market values, highest first. */
export const indexesOf = (
  caps: readonly Pick<CoinCap, 'coin' | 'market_cap'>[],
  quote: string,
): CoinIndexes => {
  const coins = caps.filter(({ coin, market_cap }) => market_cap > 0 && canBeIncluded(coin, quote));
  /** The portfolio of the `count` most valuable coins, or an empty list if there are fewer. `percentsOf` returns their shares. */
  const createIndex = (
    name: string,
    count: number,
    percentsOf: (selectedCoins: typeof coins) => string[],
  ): CoinIndex[] => {
    if (coins.length < count) return [];
    const selectedCoins = coins.slice(0, count);
    const percents = percentsOf(selectedCoins);
    const coinShares = selectedCoins.map(({ coin }, i) => ({
      key: `${coin}/${quote}`,
      percent: percents[i] ?? '',
    }));
    return [{ key: `${name}${count}`, coins: coinShares }];
  };
  return {
    byValue: [3, 5, 10].flatMap((count) =>
      createIndex('byValue', count, (selectedCoins) =>
        sharesByWeight(selectedCoins.map(({ market_cap }) => market_cap)),
      ),
    ),
    equal: [5, 10].flatMap((count) => createIndex('equal', count, ({ length }) => equalShares(length))),
  };
};

export const coinIndexes = (quote: string): ServerQuery<CoinIndexes> => ({
  key: ['coinIndexes', quote],
  queryFn: (): Observable<CoinIndexes> =>
    getCoinCapList(requestedCount).pipe(map((caps) => indexesOf(caps, quote))),
  staleTime: 5 * minute,
});

/**
 * What an investment of 1 in a portfolio would have been worth at the time of each candle, if its coins had been bought at the
 * first one and kept. `shares` (fractions) and `prices` have one entry per coin. Empty if the price history of one coin starts
 * later than that of another.
 */
export const indexCurve = (shares: readonly number[], prices: readonly (readonly Candle[])[]): number[] => {
  const times = prices[0]?.map(({ time }) => time) ?? [];
  const closes = prices.map((candles) => new Map(candles.map(({ time, close }) => [time, close])));
  const commonTimes = times.filter((time) => closes.every((closesByTime) => closesByTime.has(time)));
  const [start = NaN] = commonTimes;
  const isHistoryComplete = prices.every(([first]) => first?.time === start);
  if (!isHistoryComplete) return [];
  /** Value of one coin's part: its share, multiplied by the change of its price since the start. */
  const coinValueAt = (time: number, closesByTime: ReadonlyMap<number, number>, share = 0) =>
    (share * (closesByTime.get(time) ?? 0)) / (closesByTime.get(start) ?? NaN);
  return commonTimes.map((time) =>
    closes.reduce((sum, closesByTime, i) => sum + coinValueAt(time, closesByTime, shares[i]), 0),
  );
};

/** Past performance of a suggested portfolio: see `indexCurve`. */
export const indexPast = ({ key, coins }: CoinIndex, days: number): ServerQuery<number[]> => ({
  key: ['coinIndexPast', key, coins, days],
  queryFn: async () => {
    const prices = await Promise.all(
      coins.map(({ key: pair }) => {
        const [base = '', quote = ''] = pair.split('/');
        return queries.fetch(pastPrices({ base, quote }, days));
      }),
    );
    return indexCurve(
      coins.map(({ percent }) => Number(percent) / 100),
      prices,
    );
  },
  staleTime: 5 * minute,
});

/*
 * Calculates what held coins have gained or lost against their average cost. `useAssetProfitMap`
 * gathers costs and latest USDT prices for the rows, and `profitOf` turns each pair into a profit.
 */
import { usePageFocused } from '@/base/activity/usePageActive';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useCoinsOverViewDataMap as useAverageCosts } from './costPrices';

interface CoinHolding {
  coin: string;
  totalAmount: string;
}

export interface AssetProfit {
  /** In USDT. */
  profit: string;
  /** 0.1 is 10%. */
  profitRatio: string;
}

/** Profit since the purchase; `undefined` if a price is unknown or 0. Both prices are in USDT. */
export const profitOf = (amount: Numeric, latest?: Numeric, cost?: Numeric): AssetProfit | undefined => {
  const [currentPrice, costPrice] = [new SafeDecimal(orNaN(latest)), new SafeDecimal(orNaN(cost))];
  const priceChange = currentPrice.minus(costPrice);
  // A missing price is NaN, which survives the subtraction, so one check covers both. A cost of 0
  // would make the ratio a division by zero.
  if (currentPrice.isZero() || costPrice.isZero() || priceChange.isNaN()) return undefined;
  // 2 coins with a cost of 100 and a price of 125 give a profit of 50 and a ratio of 0.25.
  return {
    profit: priceChange.times(amount).toFixed(),
    profitRatio: priceChange.dividedBy(costPrice).toFixed(),
  };
};

/** Profits of several coins, by coin. */
export const useAssetProfitMap = (rows: readonly CoinHolding[]): Partial<Record<string, AssetProfit>> => {
  const { costPriceMap } = useAverageCosts(rows.map(({ coin }) => coin));
  const tickers = useTickerBatch({
    symbols: rows.map(({ coin }) => ({ base: coin, quote: 'USDT' })),
    isActive: usePageFocused(),
    interval: 1000,
  });
  // Coins without a ticker or cost keep their key, with the value `undefined`.
  return Object.fromEntries(
    rows.map(({ coin, totalAmount }) => [
      coin,
      profitOf(totalAmount, tickers.get(`${coin}/USDT`)?.latest, costPriceMap[coin]),
    ]),
  );
};

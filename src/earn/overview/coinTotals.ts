import { usePageActive } from '@/base/activity/usePageActive';
import { useIsMarketLoaded, useSymbolAll } from '@/market/catalogue/useSymbols';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import type { Ticker } from '@/market/ticker/Ticker';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { decimalTextField, defineRecord, id } from '@/network/answer/fields';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';

// Values of several coins in USDT, for the overview of the user's earn products.

export interface CoinAmount {
  coin: string;
  amounts: Numeric;
}
export const readCoinAmount = defineRecord({ coin: id(), amounts: decimalTextField() });

type Prices = ReadonlyMap<string, Pick<Ticker, 'latest'>>;

const dollars: ReadonlySet<string> = new Set(dollarCoinsFor('price'));
const isUSDCoin = (coin: string) => dollars.has(coin);
const toPair = (coin: string) => ({ base: coin, quote: 'USDT' });
const coinToSymbol = (coin: string) => getSymbolKey(toPair(coin));

/** Total in USDT. "NaN" if a price is missing: without one of the coins, the total would look like a loss. */
export const getFSCoinsTotalUSDT = (rows: readonly CoinAmount[], prices: Prices): string =>
  SafeDecimal.sum(
    0,
    ...rows.map(({ coin, amounts }) =>
      valueAtPrice(amounts, isUSDCoin(coin) ? 1 : orNaN(prices.get(coinToSymbol(coin))?.latest)),
    ),
  ).toFixed();

/** Returns whether a coin has no USDT market, so that its price will never arrive. False while the markets are loading. */
export const useHasNoMarket = () => {
  const { symbolMap } = useSymbolAll();
  const isSpotLoaded = useIsMarketLoaded();
  return (coin: string) => isSpotLoaded && !isUSDCoin(coin) && !symbolMap.has(coinToSymbol(coin));
};

/** Totals in USDT, without the coins that have no market. */
export const useTotals = (coins: readonly string[], isActive: boolean) => {
  const isUntraded = useHasNoMarket();
  const symbols = [...new Set(coins)].filter((coin) => !isUSDCoin(coin) && !isUntraded(coin)).map(toPair);
  const prices = useTickerBatch({ symbols, isActive, interval: 3000 });
  const totalOf = (rows: readonly CoinAmount[]) =>
    getFSCoinsTotalUSDT(
      rows.filter(({ coin }) => !isUntraded(coin)),
      prices,
    );
  return { prices, totalOf };
};

/** Value of some coins in USDT. */
export const useFSCoinsTotalUSDT = (rows: readonly CoinAmount[]) => {
  const { totalOf } = useTotals(
    rows.map(({ coin }) => coin),
    usePageActive(),
  );
  return totalOf(rows);
};

import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { pickPairPerCoin } from '@/market/meme/useMemeTopics';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useCoinBalances } from '@/wallet/balances/balanceHooks';

/** Milliseconds between updates. */
const updateInterval = 1000;

/**
 * The user's meme coins with their values in US dollars, highest first. Undefined for guests, and until balances and the list of
 * meme coins are loaded.
 */
export const useMemeBalances = (isActive: boolean) => {
  const symbols = pickPairPerCoin(useSymbolAll().memeSymbolData.symbols);
  const balances = useCoinBalances(
    symbols.map(({ base }) => base),
    isActive,
  );
  const ownedCoins = symbols.flatMap((symbol, index) => {
    const balance = balances?.[index]?.balance ?? 0;
    // Unknown balances (NaN) are included, as the user may have some of the coin.
    return balance <= 0 ? [] : [{ symbol, balance }];
  });
  const tickers = useTickerBatch({
    symbols: ownedCoins.map(({ symbol }) => symbol),
    isActive,
    interval: updateInterval,
  });
  if (!balances || !symbols.length) return undefined;
  return ownedCoins
    .map(({ symbol, balance }) => {
      // `fiat` is the price in US dollars.
      const price = tickers.get(symbol.symbol)?.fiat;
      const hasPrice = price !== undefined && Number.isFinite(price);
      return { symbol, balance, value: hasPrice ? new SafeDecimal(balance).times(price) : undefined };
    })
    .toSorted((a, b) => (b.value?.toNumber() ?? 0) - (a.value?.toNumber() ?? 0));
};

/** Total value. Undefined if a coin has no price, as a partial sum would look like a loss. */
export const totalValueOf = (coins: readonly { value?: SafeDecimal }[]): SafeDecimal | undefined => {
  const values = coins.flatMap(({ value }) => value ?? []);
  return values.length === coins.length ? SafeDecimal.sum(0, ...values) : undefined;
};

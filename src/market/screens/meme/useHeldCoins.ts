import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { onePairEach } from '@/market/meme/useMemeTopics';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useCoinBalances } from '@/wallet/balances/balanceHooks';

/** Figures that change more often can't be read. */
const readableGap = 1000;

/** The meme coins that the user holds, and what they are worth; nothing until they are known. */
export const useHeldCoins = (isActive: boolean) => {
  const symbols = onePairEach(useSymbolAll().memeSymbolData.symbols);
  const balances = useCoinBalances(
    symbols.map(({ base }) => base),
    isActive,
  );
  const held = symbols.flatMap((symbol, place) => {
    const balance = balances?.[place]?.balance ?? 0;
    // One of which nobody knows how much there is may be held, too.
    return balance <= 0 ? [] : [{ symbol, balance }];
  });
  const tickers = useTickerBatch({
    symbols: held.map(({ symbol }) => symbol),
    isActive,
    interval: readableGap,
  });
  if (!balances) return undefined;
  return held
    .map(({ symbol, balance }) => {
      const price = tickers.get(symbol.symbol)?.fiat;
      const isKnown = price !== undefined && Number.isFinite(price);
      return { symbol, balance, value: isKnown ? new SafeDecimal(balance).times(price) : undefined };
    })
    .toSorted((a, b) => (b.value?.toNumber() ?? 0) - (a.value?.toNumber() ?? 0));
};

/** Nothing while a part isn't known: a sum that lacks it would read as a loss. */
export const worthOf = (coins: readonly { value?: SafeDecimal }[]): SafeDecimal | undefined => {
  const values = coins.flatMap(({ value }) => value ?? []);
  return values.length === coins.length ? SafeDecimal.sum(0, ...values) : undefined;
};

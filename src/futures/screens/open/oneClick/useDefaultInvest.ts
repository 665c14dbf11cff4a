import { useOneClickBalance } from '@/futures/oneClick/useOneClickBalance';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isCMOrCoinByCoinSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { useTicker } from '@/market/ticker/useTicker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Dollars from which on a new user begins with ten of them. */
const easy = 20;

interface Begin {
  symbol: Pick<ExchangeSymbol, 'symbol' | 'quote' | 'limit'>;
  /** Nothing until it is known. */
  available?: Numeric;
  leverage: Numeric;
  latestPrice?: Numeric;
}

/**
 * With which amount a form begins, in the margin coin: ten dollars, or the least that the pair takes; nothing yet without a
 * price.
 */
export const defaultInvestOf = ({ symbol, available, leverage, latestPrice }: Begin): string | undefined => {
  const isDollar = !isCMOrCoinByCoinSymbol(symbol.symbol);
  if (isDollar && (available === undefined || new SafeDecimal(available).greaterThanOrEqualTo(easy)))
    return '10';
  const { dumping, spending } = symbol.limit ?? {};
  if (!dumping?.min || !spending?.min) return isDollar ? '1' : undefined;
  if (!latestPrice) return undefined;
  const least = SafeDecimal.max(new SafeDecimal(dumping.min).times(2).times(latestPrice), spending.min).div(
    leverage,
  );
  const decimals = isDollar ? 0 : getFuturesCoinPrecision(symbol.quote);
  const rounded = least.toDecimalPlaces(decimals, SafeDecimal.ROUND_UP);
  return (isDollar ? SafeDecimal.max(1, rounded) : rounded).toFixed();
};

export const useDefaultInvest = (symbol: ExchangeSymbol, leverage: number): string | undefined => {
  const { base, quote } = symbol;
  const available = useOneClickBalance(quote);
  const needsPrice = defaultInvestOf({ symbol, available, leverage, latestPrice: 0 }) === undefined;
  const latestPrice = useTicker({ base, quote, isActive: needsPrice, onlyOnce: true })?.latest;
  return defaultInvestOf({ symbol, available, leverage, latestPrice });
};

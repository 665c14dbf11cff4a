import { useOneClickBalance } from '@/futures/oneClick/useOneClickBalance';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isCMOrCoinByCoinSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { useTicker } from '@/market/ticker/useTicker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Balance in dollars from which on the initial investment is ten dollars. */
const balanceForTenDollars = 20;

/** Factor on the minimum investment, as the minimum changes with the price until the order is sent. */
const minInvestSlack = 1.1;

interface Options {
  symbol: Pick<ExchangeSymbol, 'symbol' | 'quote' | 'limit'>;
  /** `undefined` while loading: the result is then the same as for a sufficient balance. */
  available?: Numeric;
  leverage: Numeric;
  latestPrice?: Numeric;
  /** The server's minimum at this leverage; `undefined` while loading, and for guests. */
  minInvest?: Numeric;
}

/**
 * The initial amount of a form, in the margin coin: ten dollars, or about twice the pair's minimum for smaller balances and for
 * coin-margined pairs. `undefined` while the price is loading, and for coin-margined pairs without known limits.
 */
export const defaultInvestOf = ({
  symbol,
  available,
  leverage,
  latestPrice,
  minInvest = 0,
}: Options): string | undefined => {
  const isDollar = !isCMOrCoinByCoinSymbol(symbol.symbol);
  const decimals = isDollar ? 0 : getFuturesCoinPrecision(symbol.quote);
  const atLeast = (amount: Numeric) =>
    SafeDecimal.max(amount, new SafeDecimal(minInvest).times(minInvestSlack))
      .toDecimalPlaces(decimals, SafeDecimal.ROUND_UP)
      .toFixed();
  const isBalanceEnough =
    available === undefined || new SafeDecimal(available).greaterThanOrEqualTo(balanceForTenDollars);
  if (isDollar && isBalanceEnough) return atLeast(10);
  // `dumping` limits the quantity of market orders, in the base coin; `spending` limits their value, in the quote coin.
  const { dumping, spending } = symbol.limit ?? {};
  if (!dumping?.min || !spending?.min) return isDollar ? atLeast(1) : undefined;
  if (!latestPrice) return undefined;
  const twiceMinQuantity = new SafeDecimal(dumping.min).times(2);
  const positionValue = SafeDecimal.max(twiceMinQuantity.times(latestPrice), spending.min);
  const margin = positionValue.div(leverage);
  return atLeast(isDollar ? SafeDecimal.max(1, margin) : margin);
};

/** Amount that the form for one-click positions suggests at first: see `defaultInvestOf`. */
export const useDefaultInvest = (
  symbol: ExchangeSymbol,
  leverage: number,
  minInvest?: string,
): string | undefined => {
  const { base, quote } = symbol;
  const available = useOneClickBalance(quote);
  // Most results don't depend on the price, so it isn't requested for them: they are the same without a price (0).
  const needsPrice = defaultInvestOf({ symbol, available, leverage, latestPrice: 0 }) === undefined;
  const latestPrice = useTicker({ base, quote, isActive: needsPrice, onlyOnce: true })?.latest;
  return defaultInvestOf({ symbol, available, leverage, latestPrice, minInvest });
};

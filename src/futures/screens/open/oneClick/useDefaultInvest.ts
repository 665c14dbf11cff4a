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

const isDollarMargined = ({ symbol }: Pick<Options, 'symbol'>) => !isCMOrCoinByCoinSymbol(symbol.symbol);

const canInvestTenDollars = ({ symbol, available }: Pick<Options, 'symbol' | 'available'>) =>
  isDollarMargined({ symbol }) &&
  (available === undefined || new SafeDecimal(available).greaterThanOrEqualTo(balanceForTenDollars));

/** Minimum of a market order: `quantity` in the base coin, `value` in the quote coin. */
const minOrderOf = ({ limit }: Options['symbol']) => {
  const quantity = limit?.dumping?.min;
  const value = limit?.spending?.min;
  return quantity && value ? { quantity, value } : undefined;
};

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
  const isDollar = isDollarMargined({ symbol });
  const decimals = isDollar ? 0 : getFuturesCoinPrecision(symbol.quote);
  const atLeast = (amount: Numeric) =>
    SafeDecimal.max(amount, new SafeDecimal(minInvest).times(minInvestSlack))
      .toDecimalPlaces(decimals, SafeDecimal.ROUND_UP)
      .toFixed();
  if (canInvestTenDollars({ symbol, available })) return atLeast(10);
  const minOrder = minOrderOf(symbol);
  if (!minOrder) return isDollar ? atLeast(1) : undefined;
  if (!latestPrice) return undefined;
  const twiceMinQuantity = new SafeDecimal(minOrder.quantity).times(2);
  const positionValue = SafeDecimal.max(twiceMinQuantity.times(latestPrice), minOrder.value);
  const margin = positionValue.div(leverage);
  return atLeast(isDollar ? SafeDecimal.max(1, margin) : margin);
};

/** Whether `defaultInvestOf` needs the price: most amounts in dollars don't depend on it. */
const dependsOnPrice = ({ symbol, available }: Pick<Options, 'symbol' | 'available'>) => {
  if (!isDollarMargined({ symbol })) return true;
  return !canInvestTenDollars({ symbol, available }) && minOrderOf(symbol) !== undefined;
};

/** Amount that the form for one-click positions suggests at first: see `defaultInvestOf`. */
export const useDefaultInvest = (
  symbol: ExchangeSymbol,
  leverage: number,
  minInvest?: string,
): string | undefined => {
  const { base, quote } = symbol;
  const available = useOneClickBalance(quote);
  const needsPrice = dependsOnPrice({ symbol, available });
  const latestPrice = useTicker({ base, quote, isActive: needsPrice, onlyOnce: true })?.latest;
  return defaultInvestOf({ symbol, available, leverage, latestPrice, minInvest });
};

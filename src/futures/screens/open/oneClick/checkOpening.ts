import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { OutdatedError } from '@/change/checks';
import { requireLivePrice } from '@/change/requireLivePrice';
import { isPriceStillAcceptable } from '@/futures/open/sharedPrices';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import type { CustomOrderSide } from '@/order/terms';
import { feeTypeOfOpening } from './openingEntry';

/**
 * The futures position that the user is about to open, as displayed. Coin-margined pairs trade dollars for a coin
 * ("USDT.PERP/BTC"), but are displayed as coin in dollars, so that a displayed purchase at 50,000 is a sale at 1 ÷ 50,000.
 */
interface DisplayedOpening {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** The pair as the user sees it. Its decimals apply to the prices below. */
  displayedPair: ExchangeSymbol;
  side: CustomOrderSide;
  mode: OneClickOrderMode;
  /** Limit or trigger price. Without one, the position opens at the market price. */
  price?: string;
  /** A limit order that may only wait for its price. */
  isPostOnly?: boolean;
  /** Market price as displayed beside the form. */
  latestPrice?: number;
  /**
   * Returns an error text if the take-profit or stop-loss doesn't fit this entry price, such as a stop-loss above it when buying.
   */
  exitProblem: (side: CustomOrderSide, at?: string) => string | undefined;
}

/** Whether a trigger waits for the price to rise; undefined if the price is already reached. */
const waitsForRise = (price: Numeric, currentPrice: Numeric): boolean | undefined => {
  const distance = new SafeDecimal(price).minus(currentPrice);
  return distance.isZero() ? undefined : distance.greaterThan(0);
};

/** "≥ " or "≤ ", depending on the direction from which the price reaches the trigger. */
export const triggerSign = (price: string, currentPrice?: number): string => {
  if (currentPrice === undefined) return '';
  return waitsForRise(price, currentPrice) ? '≥ ' : '≤ ';
};

/** The expected entry price. A limit that is already reached trades at the market price. */
export const entryPriceOf = (
  { side, mode, price }: Pick<DisplayedOpening, 'side' | 'mode' | 'price'>,
  currentPrice: Numeric,
): string => {
  if (!price) return String(currentPrice);
  if (mode === 'Trigger') return price;
  const betterPrice =
    side === 'BUY' ? SafeDecimal.min(price, currentPrice) : SafeDecimal.max(price, currentPrice);
  return betterPrice.toFixed();
};

/**
 * Throws an error if the position can't be opened at the current price, or if this price is clearly worse than the one that the
 * user saw. Otherwise, returns the current price as displayed. Limit orders don't need a live price: without one, `latestPrice` is
 * checked and returned instead.
 */
export const checkOpening = async (opening: DisplayedOpening): Promise<Numeric | undefined> => {
  const { symbol, displayedPair, side, mode, price, latestPrice, exitProblem } = opening;
  const price$ = queryPrice(symbol);
  const tradedPrice = await firstValueFrom(mode === 'Limit' ? price$ : requireLivePrice(price$));
  const currentPrice =
    parsePriceForMode(tradedPrice, displayedPair, symbol.options?.futuresMode) ?? latestPrice;
  const problem = exitProblem(
    side,
    currentPrice === undefined ? undefined : entryPriceOf(opening, currentPrice),
  );
  if (problem) throw new Error(problem);
  if (currentPrice === undefined) return undefined;
  const tradesAtOnce = feeTypeOfOpening({ mode, side, price, curPrice: currentPrice }) === 'taker';
  if (price && opening.isPostOnly && tradesAtOnce)
    throw tradeError(side === 'BUY' ? 'TRADE_LIMIT_POST_PRICE_HIGH' : 'TRADE_LIMIT_POST_PRICE_LOW');
  if (!price && !isPriceStillAcceptable(side, currentPrice, latestPrice)) throw new OutdatedError();
  if (price && mode === 'Trigger') {
    const isRise = waitsForRise(price, currentPrice);
    if (isRise === undefined) throw new Error($st('sf_trigger_price_equal_current_price'));
    // If the price has passed the trigger meanwhile, the order would wait for its return.
    if (latestPrice !== undefined && isRise !== waitsForRise(price, latestPrice)) throw new OutdatedError();
  }
  return currentPrice;
};

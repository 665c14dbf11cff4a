import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { OutdatedError } from '@/change/checks';
import { requireLivePrice } from '@/change/requireLivePrice';
import { isPriceStillAcceptable } from '@/futures/open/stillAsSeen';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';

/** An opening as its user sees it: the prices of a coin-margined pair are turned. */
interface Shown {
  symbol: ExchangeSymbol;
  /** The pair by whose prices the user knows it. */
  shown: ExchangeSymbol;
  side: CustomOrderSide;
  mode: OneClickOrderMode;
  /** Of one that waits. */
  price?: string;
  /** The market's, beside the form. */
  latestPrice?: number;
  /** Why its exits can't be set where it opens at a price. */
  exitProblem: (side: CustomOrderSide, at?: string) => string | undefined;
}

/** Whether a trigger waits for a rise; nothing where the price is there. */
const waitsForRise = (price: Numeric, latest: Numeric): boolean | undefined => {
  const distance = new SafeDecimal(price).minus(latest);
  return distance.isZero() ? undefined : distance.greaterThan(0);
};

/** The price of a trigger, and from which side it is reached. */
export const triggerSign = (price: string, latest?: number): string => {
  if (latest === undefined) return '';
  return waitsForRise(price, latest) ? '≥ ' : '≤ ';
};

/** A limit that is reached already trades at the market. */
const openedAt = ({ side, mode, price }: Shown, latest: Numeric): string => {
  if (!price) return String(latest);
  return mode === 'Trigger' ? price : SafeDecimal[side === 'BUY' ? 'min' : 'max'](price, latest).toFixed();
};

/**
 * Throws what the price of now makes wrong, and gives that price. A limit, which holds without it, gets the one that was seen.
 */
export const checkOpening = async (opening: Shown): Promise<Numeric | undefined> => {
  const { symbol, shown, side, mode, price, latestPrice, exitProblem } = opening;
  const told = queryPrice(symbol);
  const real = await firstValueFrom(mode === 'Limit' ? told : requireLivePrice(told));
  const latest = parsePriceForMode(real, shown, symbol.options?.futuresMode) ?? latestPrice;
  const problem = exitProblem(side, latest === undefined ? undefined : openedAt(opening, latest));
  if (problem) throw new Error(problem);
  if (latest === undefined) return undefined;
  if (!price && !isPriceStillAcceptable(side, latest, latestPrice)) throw new OutdatedError();
  if (price && mode === 'Trigger') {
    const isRise = waitsForRise(price, latest);
    if (isRise === undefined) throw new Error($st('sf_trigger_price_equal_current_price'));
    // A price that has gone past the trigger meanwhile would be waited for on its way back.
    if (latestPrice !== undefined && isRise !== waitsForRise(price, latestPrice)) throw new OutdatedError();
  }
  return latest;
};

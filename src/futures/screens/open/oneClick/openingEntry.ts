import { exitUnits } from '@/futures/exits/exitUnits';
import { orderFeeTypeOf } from '@/futures/open/manual/futuresOrder';
import type { NewPosition } from '@/futures/open/oneClick/openOneClick';
import type { FeeType } from '@/futures/pair/feeRates';
import type { Chase } from '@/futures/terms/bookLevel';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type CustomOrderSide, oppositeOf } from '@/order/terms';

/**
 * What the user has entered to open a one-click position: a futures position with its own margin. The form keeps the investment and
 * the exits (take-profit and stop-loss) separately.
 */
export interface OpeningEntry {
  side: CustomOrderSide;
  mode: OneClickOrderMode;
  /** Limit or trigger price as displayed. */
  price: string;
  /** The user has entered the price: the order book no longer suggests one. */
  isPriceChosen: boolean;
  /** Prices entered in other modes, as a trigger price must not become a limit. */
  pricesOf: Partial<Record<OneClickOrderMode, string>>;
  /**
   * The limit order is only placed if it wouldn't be filled immediately, so that it pays the lower maker fee. Ignored while the
   * price is taken from the order book instead of the field.
   */
  isPostOnly: boolean;
  /** Whether a waiting order moves along with the best prices of the order book, and up to which distance. */
  chase: Chase;
  /** Selected fraction of the maximum investment: 0.5 is 50%. 0 if the amount was typed. */
  share: number;
  /** Maximum slippage by side: 0.005 is 0.5% of the price. Defaults to the recommended one. */
  slippage: Partial<Record<CustomOrderSide, string>>;
  /** The position was sent, and the form is unchanged since. Errors are hidden until the user goes on typing. */
  isSent: boolean;
}

export const emptyEntry = (mode: OneClickOrderMode): OpeningEntry => ({
  side: 'BUY',
  mode,
  price: '',
  isPriceChosen: false,
  pricesOf: {},
  isPostOnly: false,
  // An empty distance is no limit: once the user turns chasing on, the order may follow the book to any price.
  chase: { isOn: false, distance: '', unit: 'quote' },
  share: 0,
  slippage: {},
  isSent: false,
});

/** Changes the mode and restores the price that the user has entered for it. */
export const withOrderMode = (entry: OpeningEntry, mode: OneClickOrderMode): Partial<OpeningEntry> => {
  const pricesOf = { ...entry.pricesOf, [entry.mode]: entry.isPriceChosen ? entry.price : '' };
  const price = pricesOf[mode] ?? '';
  return { mode, price, isPriceChosen: price !== '', pricesOf };
};

/**
 * Converts a position from displayed to traded values before it is sent. Coin-margined pairs are traded inverted: a long position
 * in the coin sells dollars at 1 / price, and the prices of the exits are inverted, too.
 */
export const toTradedPosition = (position: NewPosition): NewPosition => {
  const { symbol, side, price, level, exits } = position;
  const symbolMode = symbol.options?.futuresMode ?? GridFuturesMode.normal;
  if (symbolMode !== GridFuturesMode.coin_m) return position;
  const toTradedPrice = (displayed?: string) =>
    parseInputPriceToReal(displayed, tradedDecimals(symbol), symbolMode);
  return {
    ...position,
    side: oppositeOf(side),
    price: toTradedPrice(price),
    level: level && { ...level, farthest: toTradedPrice(level.farthest) },
    exits: exits?.map((exit) =>
      exitUnits[exit.by].isPrice ? { ...exit, value: toTradedPrice(exit.value) ?? '' } : exit,
    ),
  };
};

/**
 * Maker or taker fee; `price` and `curPrice` (the latest) are as displayed. Triggered orders count as taker, as the market price
 * at that time is unknown.
 */
export const feeTypeOfOpening = ({
  mode,
  isPostOnly,
  ...order
}: Pick<NewPosition, 'mode' | 'side' | 'isPostOnly'> & { price?: Numeric; curPrice?: Numeric }): FeeType => {
  const limitType = isPostOnly ? 'POST' : 'LIMIT';
  return orderFeeTypeOf({ orderType: mode === 'Limit' ? limitType : 'MARKET', ...order });
};

/** Converts a displayed price to the price of the traded pair, without rounding. Only for calculations: see `toTradedPosition`. */
export const tradedPriceOf = ({ options }: ExchangeSymbol, price: string | number): SafeDecimal =>
  options?.futuresMode === GridFuturesMode.coin_m && Number(price)
    ? new SafeDecimal(1).div(price)
    : new SafeDecimal(price);

import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import { type PositionEntry, priceAtReturn, returnAtPrice } from './returnAtPrice';

// Converts between the closing price and the return of a one-click position that isn't opened yet. The user enters its take-profit
// and stop-loss as either of them. For existing positions, see `SimpleFuturesTPSLUtils`.

/** A planned position, with the side and price of the displayed pair. */
interface Opening {
  side: CustomOrderSide;
  /** Opening price. */
  triggerPrice: Numeric;
  leverage: Numeric;
  /** Fee rate of closing, and of opening unless `openingFee` is set. */
  feeRate: Numeric;
  openingFee?: Numeric;
  mode?: GridFuturesMode;
}

const isCoinMargined = ({ mode }: Opening) => mode === GridFuturesMode.coin_m;
const invert = (price: Numeric) => new SafeDecimal(1).div(price);
/** Coin-margined positions are traded on the inverted pair, where a displayed long is a short, at 1 ÷ the displayed price. */
const entryOf = (opening: Opening, price: Numeric): PositionEntry => ({
  isLong: (opening.side === 'BUY') !== isCoinMargined(opening),
  price,
  leverage: opening.leverage,
  fee: opening.feeRate,
  openingFee: opening.openingFee,
});

/** Return of a planned position after all fees, as a fraction. `price`: displayed closing price. */
export const plannedReturnAt = ({ price, ...opening }: Opening & { price: Numeric }): SafeDecimal =>
  // The return depends on closing price ÷ entry price. With both prices inverted, that is displayed entry ÷ displayed closing
  // price, so the two change places.
  isCoinMargined(opening)
    ? returnAtPrice(entryOf(opening, price), opening.triggerPrice)
    : returnAtPrice(entryOf(opening, opening.triggerPrice), price);

/** Displayed closing price for a return of a planned position. */
export const priceAtPlannedReturn = ({ rate, ...opening }: Opening & { rate: Numeric }): SafeDecimal =>
  isCoinMargined(opening)
    ? invert(priceAtReturn(entryOf(opening, invert(opening.triggerPrice)), rate))
    : priceAtReturn(entryOf(opening, opening.triggerPrice), rate);

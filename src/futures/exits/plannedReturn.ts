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
/** Coin-margined positions are traded at 1 ÷ the displayed price, and a displayed long is traded as a short. */
const entryOf = (opening: Opening, price: Numeric): PositionEntry => ({
  isLong: (opening.side === 'BUY') !== isCoinMargined(opening),
  price,
  leverage: opening.leverage,
  fee: opening.feeRate,
  openingFee: opening.openingFee,
});

/** Return of a planned position after all fees, as a fraction. `price`: displayed closing price. */
export const plannedReturnAt = ({ price, ...opening }: Opening & { price: Numeric }): SafeDecimal => {
  const { triggerPrice } = opening;
  if (!isCoinMargined(opening)) return returnAtPrice(entryOf(opening, triggerPrice), price);
  // The return only depends on the ratio of the traded prices, which is the inverted ratio of the displayed ones:
  // (1 ÷ closing price) ÷ (1 ÷ opening price) = opening price ÷ closing price. So instead of inverting both, this swaps them.
  return returnAtPrice(entryOf(opening, price), triggerPrice);
};

/** Displayed closing price for a return of a planned position. */
export const priceAtPlannedReturn = ({ rate, ...opening }: Opening & { rate: Numeric }): SafeDecimal => {
  const { triggerPrice } = opening;
  if (!isCoinMargined(opening)) return priceAtReturn(entryOf(opening, triggerPrice), rate);
  const tradedClosingPrice = priceAtReturn(entryOf(opening, invert(triggerPrice)), rate);
  return invert(tradedClosingPrice);
};

import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Candle } from './Candle';

/** Displayed price of a coin-margined pair: 1 ÷ its traded price. */
export const calcDerivative = (price: Numeric, precision: number): number => {
  const exact = new SafeDecimal(price);
  if (exact.isZero()) return 0;
  return new SafeDecimal(1).div(exact).toDecimalPlaces(precision, SafeDecimal.ROUND_HALF_UP).toNumber();
};

/** Returns the candles as displayed: those of coin-margined pairs are inverted. */
export const processKlineData = (candles: Candle[], isInverted: boolean, precision: number): Candle[] =>
  isInverted
    ? candles.map(({ time, open, high, low, close, volume }) => ({
        time,
        open: calcDerivative(open, precision),
        // The inverse of the lowest price is the highest one.
        high: calcDerivative(low, precision),
        low: calcDerivative(high, precision),
        close: calcDerivative(close, precision),
        volume,
      }))
    : candles;

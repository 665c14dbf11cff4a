import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// Coin-margined pairs trade dollars at a price in the coin, but are displayed inverted: 60000 dollars at 0.00002 BTC read
// 1.2 BTC.

type NumberOrText = string | number | undefined;

interface Conversion {
  /** The traded price, such as 0.00002 BTC, not the displayed one. */
  avgPrice: NumberOrText;
  mode: GridFuturesMode;
  /** Decimals of the result. */
  precision?: number;
}

/**
 * Converts a quantity of a coin-margined pair, rounded down and without its sign. Quantities of other pairs stay unchanged.
 * Without a price, returns "0" for all pairs.
 */
const convert = (
  quantity: NumberOrText,
  { avgPrice, mode, precision = 0 }: Conversion,
  atPrice: (size: SafeDecimal, price: Numeric) => SafeDecimal,
): string => {
  if (quantity === '0' || !avgPrice || new SafeDecimal(avgPrice).isZero()) return '0';
  if (mode !== GridFuturesMode.coin_m) return String(quantity ?? '');
  const converted = atPrice(new SafeDecimal(orNaN(quantity)).abs(), avgPrice);
  return converted.toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN).toFixed();
};

export const parseQtyToDisplay = ({ qty, ...conversion }: Conversion & { qty: NumberOrText }): string =>
  convert(qty, conversion, (size, price) => size.times(price));

export const parseDisplayQtyToReal = ({
  qtyUi,
  ...conversion
}: Conversion & { qtyUi: NumberOrText }): string =>
  convert(qtyUi, conversion, (size, price) => size.div(price));

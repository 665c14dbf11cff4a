import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// Coin-margined pairs are displayed inverted: prices as 1 ÷ price, quantities as their value.

type NumberOrText = string | number | undefined;

interface Quantity {
  avgPrice: NumberOrText;
  mode: GridFuturesMode;
  precision?: number;
}

/** Converts a quantity, rounded down to `precision`. Returns quantities of other pairs unchanged, and "0" without a price. */
const convert = (
  quantity: NumberOrText,
  { avgPrice, mode, precision = 0 }: Quantity,
  atPrice: (size: SafeDecimal, price: Numeric) => SafeDecimal,
): string => {
  if (quantity === '0' || !avgPrice || new SafeDecimal(avgPrice).isZero()) return '0';
  if (mode !== GridFuturesMode.coin_m) return String(quantity ?? '');
  const converted = atPrice(new SafeDecimal(orNaN(quantity)).abs(), avgPrice);
  return converted.toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN).toFixed();
};

export const parseQtyToDisplay = ({ qty, ...conversion }: Quantity & { qty: NumberOrText }): string =>
  convert(qty, conversion, (size, price) => size.times(price));

export const parseDisplayQtyToReal = ({ qtyUi, ...conversion }: Quantity & { qtyUi: NumberOrText }): string =>
  convert(qtyUi, conversion, (size, price) => size.div(price));

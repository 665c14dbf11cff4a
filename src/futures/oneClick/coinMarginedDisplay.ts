import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// Coin-margined pairs are displayed inverted: prices as 1 ÷ price, quantities as their value.

type Shown = string | number | undefined;

interface Quantity {
  avgPrice: Shown;
  mode: GridFuturesMode;
  precision?: number;
}

const convert = (
  quantity: Shown,
  { avgPrice, mode, precision = 0 }: Quantity,
  atPrice: (size: SafeDecimal, price: Numeric) => SafeDecimal,
): string => {
  if (quantity === '0' || !avgPrice || new SafeDecimal(avgPrice).isZero()) return '0';
  if (mode !== GridFuturesMode.coin_m) return String(quantity ?? '');
  const converted = atPrice(new SafeDecimal(orNaN(quantity)).abs(), avgPrice);
  return converted.toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN).toFixed();
};

export const parseQtyToDisplay = ({ qty, ...about }: Quantity & { qty: Shown }): string =>
  convert(qty, about, (size, price) => size.times(price));

export const parseDisplayQtyToReal = ({ qtyUi, ...about }: Quantity & { qtyUi: Shown }): string =>
  convert(qtyUi, about, (size, price) => size.div(price));

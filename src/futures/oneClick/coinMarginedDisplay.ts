import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Coin-margined pairs are shown turned over: prices as 1 ÷ price, quantities as their value.

type Shown = string | number | undefined;

const { ROUND_DOWN } = SafeDecimal;

/** What is no number stays empty. */
export const backwardsValue = (value: unknown, decimals?: number): string => {
  const isNumber = (typeof value === 'number' || typeof value === 'string') && value !== '';
  if (!isNumber || !Number.isFinite(Number(value))) return '';
  const number = new SafeDecimal(value);
  if (number.isZero()) return '0';
  const inverse = new SafeDecimal(1).div(number);
  return decimals === undefined ? inverse.toFixed() : inverse.toFixed(decimals, ROUND_DOWN);
};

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
  return atPrice(new SafeDecimal(quantity).abs(), avgPrice).toDecimalPlaces(precision, ROUND_DOWN).toFixed();
};

export const parseQtyToDisplay = ({ qty, ...about }: Quantity & { qty: Shown }): string =>
  convert(qty, about, (size, price) => size.times(price));

export const parseDisplayQtyToReal = ({ qtyUi, ...about }: Quantity & { qtyUi: Shown }): string =>
  convert(qtyUi, about, (size, price) => size.div(price));

import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Coin-margined pairs are shown turned over: prices as 1 ÷ price, quantities as their value.

type Shown = string | number | undefined;

interface Quantity {
  qty: Shown;
  avgPrice: Shown;
  mode: GridFuturesMode;
  precision?: number;
}

export const parseQtyToDisplay = ({ qty, avgPrice, mode, precision = 0 }: Quantity): string => {
  if (qty === '0' || !avgPrice || new SafeDecimal(avgPrice).isZero()) return '0';
  if (mode !== GridFuturesMode.coin_m) return String(qty ?? '');
  const value = new SafeDecimal(qty).abs().times(avgPrice);
  return value.toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN).toFixed();
};

export const parseDisplayQtyToReal = ({
  qtyUi,
  avgPrice,
  mode,
  precision = 0,
}: Omit<Quantity, 'qty'> & { qtyUi: Shown }): string => {
  if (qtyUi === '0' || !avgPrice || new SafeDecimal(avgPrice).isZero()) return '0';
  if (mode !== GridFuturesMode.coin_m) return String(qtyUi ?? '');
  const quantity = new SafeDecimal(qtyUi).abs().div(avgPrice);
  return quantity.toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN).toFixed();
};

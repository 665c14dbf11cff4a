import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { type Numeric, orNaN } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import type { CustomOrderSide } from '@/order/terms';
import { priceWithFee } from './fees';

interface Waiting {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  /** The limit. */
  price: Numeric;
  /** What is still to be traded, in the base coin. */
  amount: Numeric;
  /** Of purchases, the exchange sets the fee aside, too. */
  feeRate?: Numeric;
}

/** Says for what a limit order waits, and what becomes of the money until then. */
export const waitsText = ({ symbol, side, price, amount, feeRate }: Waiting): string => {
  const { baseDisplay: coin, quoteDisplay } = symbol;
  const awaited = { coin, price: $num(price, { ...priceFormat(symbol), coin: quoteDisplay }) };
  if (side === 'SELL') return $st('spot_order_waits_sell', { ...awaited, amount: $num(amount, { coin }) });
  const cost = priceWithFee(price, orNaN(feeRate)).times(amount);
  if (cost.isNaN()) return $st('spot_order_waits_buy_uncounted', awaited);
  const precision = Math.max(2, costDecimals(symbol));
  return $st('spot_order_waits_buy', {
    ...awaited,
    amount: $num(cost, { precision, rounding: 'up', coin: quoteDisplay }),
  });
};

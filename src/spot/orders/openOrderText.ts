import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { type Numeric, orNaN } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import type { CustomOrderSide } from '@/order/terms';
import { priceWithFee } from './fees';

interface OpenOrder {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  /** Limit price. */
  price: Numeric;
  /** Unfilled quantity in the base coin. */
  amount: Numeric;
  /** For purchases, the exchange also locks the fee. If its rate is unknown, the text contains no amount. */
  feeRate?: Numeric;
}

/** Explains at which price a limit order trades, and how much money it locks until then. */
export const openOrderText = ({ symbol, side, price, amount, feeRate }: OpenOrder): string => {
  const { baseDisplay: coin, quoteDisplay } = symbol;
  const values = { coin, price: $num(price, { ...priceFormat(symbol), coin: quoteDisplay }) };
  if (side === 'SELL') return $st('spot_order_waits_sell', { ...values, amount: $num(amount, { coin }) });
  const cost = priceWithFee(price, orNaN(feeRate)).times(amount);
  if (cost.isNaN()) return $st('spot_order_waits_buy_uncounted', values);
  const precision = Math.max(2, costDecimals(symbol));
  return $st('spot_order_waits_buy', {
    ...values,
    amount: $num(cost, { precision, rounding: 'up', coin: quoteDisplay }),
  });
};

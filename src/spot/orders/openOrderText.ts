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
  /** For purchases, the exchange also locks the fee. If its rate is unknown, the amount reads "--". */
  feeRate?: Numeric;
}

/** The price that a limit order waits for, and how much it locks until then. */
export const openOrderText = ({ symbol, side, price, amount, feeRate }: OpenOrder): string => {
  const { baseDisplay, quoteDisplay } = symbol;
  const cost = priceWithFee(price, orNaN(feeRate)).times(amount);
  const precision = Math.max(2, costDecimals(symbol));
  return $st('spot_order_waits', {
    price: $num(price, { ...priceFormat(symbol), coin: quoteDisplay }),
    amount:
      side === 'SELL'
        ? $num(amount, { coin: baseDisplay })
        : $num(cost, { precision, rounding: 'up', coin: quoteDisplay }),
  });
};

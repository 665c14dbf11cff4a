import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';

interface Order {
  symbol: Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay'>;
  side: CustomOrderSide;
  amount: Numeric | undefined;
  /** `amount` is a value in the quote coin. */
  isValue?: boolean;
}

/** Names an order in messages about it: "BTC/USDT · Buy 0.5 BTC". */
export const orderNameOf = ({ symbol, side, amount, isValue = false }: Order): string => {
  const { baseDisplay, quoteDisplay } = symbol;
  const size = $num(amount, { coin: isValue ? quoteDisplay : baseDisplay });
  return `${baseDisplay}/${quoteDisplay} · ${$st(side === 'BUY' ? 'orders_side_buy' : 'orders_side_sell')} ${size}`;
};

import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { priceFormat } from '@/market/pair/priceFormat';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { Numeric } from '@/network/number/SafeDecimal';

// Props and texts shared by the cards of all kinds of orders, open or ended.

export interface OrderCardProps<Order> {
  order: Order;
  /** The order is no longer open: the card shows its result, and no buttons. */
  isEnded?: boolean;
}

/** Formats prices and quantities of a pair; "--" if unknown. */
export const usePairTexts = (symbol: string) => {
  const st = useStr();
  const num = useNum();
  const pair = useSymbolWithDefault(symbol);
  const { baseDisplay, quoteDisplay } = pair;
  const { year_second: timeText } = useDateFormatter();
  return {
    st,
    num,
    timeText,
    quoteDisplay,
    price: (value?: Numeric) => (value === undefined ? '--' : num(value, priceFormat(pair))),
    quantity: (value?: Numeric) => (value === undefined ? '--' : `${num(value)} ${baseDisplay}`),
  };
};

import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { priceFormat } from '@/market/pair/priceFormat';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { Numeric } from '@/network/number/SafeDecimal';

// All kinds of orders are shown by the same card, open or ended.

export interface Shown<Order> {
  order: Order;
  /** An ended order has no buttons. */
  isEnded?: boolean;
}

/** Prices and quantities of a pair, "--" for what is not known. */
export const usePairTexts = (key: string) => {
  const st = useStr();
  const num = useNum();
  const pair = useSymbolWithDefault(key);
  const { baseDisplay, quoteDisplay } = pair;
  const { month_minute_second: timeText } = useDateFormatter();
  return {
    st,
    num,
    timeText,
    quoteDisplay,
    price: (value?: Numeric) => (value === undefined ? '--' : num(value, priceFormat(pair))),
    quantity: (value?: Numeric) => (value === undefined ? '--' : `${num(value)} ${baseDisplay}`),
  };
};

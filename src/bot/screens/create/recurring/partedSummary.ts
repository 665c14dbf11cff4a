import { $st } from '@/base/texts/translate';
import { coinName } from '@/bot/card/figureTexts';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formatRequestNumber, type Summary } from '@/bot/create/summary';
import { intervalText } from '@/bot/orders/intervals';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Summary of an order in parts for the confirmation. */
export const partedSummary = ({ gridProParam: sent = {} }: OrderRequest, precision: number): Summary => {
  const isBuy = sent.side === 'buy';
  const coin = coinName(String(isBuy ? sent.quote : sent.base));
  const total = new SafeDecimal(String(sent.total_volume));
  const count = String(sent.total_times);
  const money = (value: SafeDecimal) => formatRequestNumber(value.toFixed(), { precision, coin });
  return {
    rows: [
      { title: $st(isBuy ? 'twap_part_buy' : 'twap_part_sell'), value: money(total.div(count)) },
      { title: $st('twap_count'), value: count },
      { title: $st('recurring_interval'), value: intervalText(Number(sent.interval)) },
      { title: $st('twap_total'), value: money(total) },
    ],
  };
};

import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formatRequestNumber, type Summary } from '@/bot/create/summary';
import { intervalText } from '@/bot/orders/intervals';
import { coinName } from '@/market/pair/coinName';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Summary of a TWAP order for the confirmation: an order that is split into equal parts. Its amounts are in the quote coin for
 * purchases, and in the base coin for sales. `precision`: their decimals.
 */
export const partedSummary = ({ gridProParam: fields = {} }: OrderRequest, precision: number): Summary => {
  const isBuy = fields.side === 'buy';
  const coin = coinName(String(isBuy ? fields.quote : fields.base));
  const total = new SafeDecimal(String(fields.total_volume));
  const count = String(fields.total_times);
  const moneyText = (value: SafeDecimal) => formatRequestNumber(value.toFixed(), { precision, coin });
  return {
    rows: [
      { title: $st(isBuy ? 'twap_part_buy' : 'twap_part_sell'), value: moneyText(total.div(count)) },
      { title: $st('twap_count'), value: count },
      { title: $st('recurring_interval'), value: intervalText(Number(fields.interval)) },
      { title: $st('twap_total'), value: moneyText(total) },
    ],
  };
};

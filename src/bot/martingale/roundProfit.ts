import { $num } from '@/base/texts/numbers';
import { type Data, toNumberOrZero, toRecordList } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

const percentText = (fraction: number) => $num(fraction, { style: 'percent', precision: 2 });

/**
 * Take-profit per round, such as "2%". Orders of a custom table can have their own, which returns the lowest and the highest one.
 * `coin`: a coin in the record or the request of a martingale. Undefined if it has none.
 */
export const roundProfitText = ({
  price_scale_param: steps,
  take_profit_ratio,
}: Data): string | undefined => {
  const rows = toRecordList(isRecord(steps) ? steps.data : undefined);
  const defaultProfit = toNumberOrZero(take_profit_ratio);
  const profits = rows.length ? rows.map(({ tp }) => toNumberOrZero(tp) || defaultProfit) : [defaultProfit];
  const [lowest, highest] = [Math.min(...profits), Math.max(...profits)];
  if (!lowest) return undefined;
  return lowest === highest ? percentText(lowest) : `${percentText(lowest)} – ${percentText(highest)}`;
};

import { map } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st, useLocale } from '@/base/texts/translate';
import type { TabProps } from '@/bot/detail/BotDetail';
import { toPage } from '@/bot/detail/records/recordPage';
import { useRecords } from '@/bot/detail/records/useRecords';
import { adjustRecordListAPI } from '@/bot/futuresGrid/records/adjustments';
import { isPositive } from '@/bot/isPositive';
import { intervalText } from '@/bot/orders/intervals';
import { coinName } from '@/market/pair/coinName';
import { type Data, toNumberOrZero, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { MarginRecordsItem } from './funds/MarginRecordsItem';
import { RecordList, type RecordProps, recordRow } from './RecordList';

/** Only the fields that were changed are set. */
const toAdjustment = (record: Data) => ({
  /** Set if the plan has several coins. */
  base: toOptionalText(record.base),
  /** Seconds. 0 if it wasn't changed. */
  interval: toNumberOrZero(record.interval),
  amount: toOptionalText(record.per_volume),
  /** "0" if the limit was removed. */
  priceLimit: toOptionalText(record.price_limit),
  time: toTimestamp(record.create_time),
});
export type Adjustment = ReturnType<typeof toAdjustment>;

const idOf = (record: Adjustment) => Object.values(record).join('/');

/** Describes which setting was changed, and its new value. */
export const adjustmentText = ({ interval, amount, priceLimit }: Omit<Adjustment, 'time'>, quote: string) => {
  const coin = coinName(quote);
  if (interval)
    return { title: $st('order_detail_update_regular_investment'), value: intervalText(interval) };
  if (amount)
    return {
      title: $st('order_detail_change_regular_investment_amount'),
      value: $num(amount, { pad: false, coin }),
    };
  if (!priceLimit) return { title: $st('bot_records_adjusted'), value: '' };
  return isPositive(priceLimit)
    ? { title: $st('order_detail_change_price_limit'), value: $num(priceLimit, { coin }) }
    : { title: $st('order_detail_change_price_limit_cancel'), value: '' };
};

const AdjustmentRow = recordRow(({ bot, record }: RecordProps<Adjustment>) => {
  // Updates the formatted texts after a change of language.
  useLocale();
  const { title, value } = adjustmentText(record, bot.quote);
  const coin = record.base && coinName(record.base);
  return (
    <MarginRecordsItem
      title={coin ? `${coin} · ${title}` : title}
      value={value}
      date={record.time}
      // New settings aren't shown in the colour of profits.
      isIncrease={false}
    />
  );
});

/** Changes of a recurring plan by its user. */
export const PlanAdjustments = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      botId: bot.id,
      isVisible,
      name: ['adjustments'],
      queryFn: (token) => adjustRecordListAPI(bot.id, bot.orderType, token).pipe(map(toPage(toAdjustment))),
      idOf,
    })}
    Row={AdjustmentRow}
  />
);

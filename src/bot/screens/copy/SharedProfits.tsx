/*
 * Lists what a copy has paid to its leader. `useRecords` requests the records page by page,
 * `toSharedProfit` reduces each one to a time and an amount, and `RecordList` renders them with
 * `SharedProfitRow`.
 */
import { map } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { querySharedProfitRecords } from '@/bot/copy/sharedProfits';
import type { TabProps } from '@/bot/detail/BotDetail';
import { toPage } from '@/bot/detail/records/recordPage';
import { useRecords } from '@/bot/detail/records/useRecords';
import { RecordList, type RecordProps, recordRow } from '@/bot/screens/detail/records/RecordList';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { coinName } from '@/market/pair/coinName';
import { type Data, toNumberOrNaN, toTimestamp } from '@/network/answer/fields';

const toSharedProfit = (record: Data) => ({
  time: toTimestamp(record.create_time),
  amount: toNumberOrNaN(record.amount),
});
/**
 * Derived from the parser, so a field added there is available to the row without a second
 * declaration.
 */
type SharedProfit = ReturnType<typeof toSharedProfit>;

const SharedProfitRow = recordRow(({ bot, record }: RecordProps<SharedProfit>) => {
  const st = useStr();
  const num = useNum();
  // The amounts carry no currency of their own here. They are shown in the quote coin of the bot.
  const coin = coinName(bot.quote);
  return (
    <RecordCard
      title={st('copy_leaders_share')}
      time={record.time}
      value={<CurrencyText text={num(record.amount, { precision: 8, of: coin })} currency={coin} />}
    />
  );
});

/** Profit that a copy of signals has paid to its leader, by period. */
export const SharedProfits = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      botId: bot.id,
      isVisible,
      name: ['sharedProfits'],
      queryFn: (page_token) =>
        querySharedProfitRecords({ hm_order_id: bot.id, page_token }).pipe(map(toPage(toSharedProfit))),
      // The parsed record keeps no id, so its time identifies it. This relies on the payments of a
      // bot having different times.
      idOf: ({ time }) => String(time),
    })}
    Row={SharedProfitRow}
  />
);

/*
 * Lists the profits that a grid has put back into its investment, as cards with a time and an
 * amount. Each page is requested by order id and type, and `toPage` converts its raw items with
 * `toReinvestment`, which hides the different field names of spot and futures grids. The rows and
 * ids use only the converted records.
 */
import { map } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import type { TabProps } from '@/bot/detail/BotDetail';
import { toPage } from '@/bot/detail/records/recordPage';
import { queryGridReinvestList } from '@/bot/detail/records/recordRequests';
import { useRecords } from '@/bot/detail/records/useRecords';
import { RecordCard } from '@/component/row/RecordCard';
import { type Data, toDecimalText, toTimestamp } from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';
import { ProfitAmount } from './ProfitAmount';
import { RecordList, type RecordProps, recordRow } from './RecordList';

/**
 * `??` moves on to the second field only if the first is null or undefined, so an `invest_amount`
 * of 0 is kept.
 */
const toReinvestment = (record: Data) => ({
  time: toTimestamp(record.create_time),
  // Records of futures grids have `quote_investment` instead of `invest_amount`.
  amount: toDecimalText(record.invest_amount ?? record.quote_investment),
});
type Reinvestment = ReturnType<typeof toReinvestment>;

const ReinvestmentItem = recordRow(({ bot, record }: RecordProps<Reinvestment>) => {
  const st = useStr();
  return (
    <RecordCard
      title={st('bot_records_reinvested')}
      time={record.time}
      value={<ProfitAmount amount={record.amount} coin={bot.quote} />}
    />
  );
});
/**
 * Built from the two fields that a reinvestment has, so a change in how either is converted also
 * changes the ids.
 */
const idOfReinvestment = ({ time, amount }: Reinvestment) => `${time}/${amount}`;

/** Profits that a grid has reinvested. */
export const GridProfitReinvestView = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      botId: bot.id,
      isVisible,
      name: ['reinvestments'],
      // `page_token` is absent for the first page and is then left out of the request.
      queryFn: (page_token) =>
        queryGridReinvestList({
          orderId: bot.id,
          orderType: bot.orderType,
          ...omitEmptyFields({ page_token }),
        }).pipe(map(toPage(toReinvestment))),
      idOf: idOfReinvestment,
    })}
    Row={ReinvestmentItem}
  />
);

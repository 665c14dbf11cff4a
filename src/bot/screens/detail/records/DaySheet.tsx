/*
 * Shows the records behind the profit of one day in a sheet, as a paged list below a header. The
 * kind of bot decides between two lists, which share their query options and header but differ in
 * request, id and row. The header looks the day up in the bot's list of days, so its total can be
 * newer than the day that was passed in.
 */
import { StyleSheet, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import {
  countText,
  type Day,
  hasTradeProfit,
  idOfDay,
  paymentsOfDay,
  tradesOfDay,
  useDays,
} from '@/bot/detail/records/days';
import { idOfPayment } from '@/bot/detail/records/payments';
import { idOfPair } from '@/bot/detail/records/tradePairs';
import { useRecords } from '@/bot/detail/records/useRecords';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { coinName } from '@/market/pair/coinName';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { GridSpreadCardView } from './GridSpreadCardView';
import { PaymentRow } from './Payments';
import { ProfitAmount } from './ProfitAmount';
import { RecordList } from './RecordList';
import { RecordsHeader } from './RecordsHeader';

/**
 * `day` is a snapshot from the moment the sheet was opened. It identifies the records to load, but
 * its profit and count can be outdated.
 */
interface Props {
  bot: ExchangeOrder;
  day: Day;
}

/**
 * The id of the day is part of the name, so that two days of the same bot don't share their
 * records. The lists exist only while the sheet is open, hence the constant `isVisible`.
 */
const queryOptionsOf = ({ bot, day }: Props) => ({
  botId: bot.id,
  isPublished: bot.isPublished,
  isVisible: true,
  name: ['day', idOfDay(day)],
});

/** Total of the records below. It updates while the day lasts. */
const DayTotal = ({ bot, day }: Props) => {
  const st = useStr();
  // `true`: the days are visible, so they are loaded.
  const { listData } = useDays(bot, true);
  // Days are compared by id, as reloading creates new objects. The snapshot is used until the list
  // has loaded, or if the day isn't among its loaded pages.
  const latest = listData?.find((otherDay) => idOfDay(otherDay) === idOfDay(day)) ?? day;
  return (
    <RecordsHeader
      title={countText(bot, latest) ?? st('word_profit')}
      total={<ProfitAmount amount={latest.profit} coin={coinName(latest.coin)} />}
    />
  );
};

/** Each row is a pair: a purchase and its sale. */
const Trades = ({ bot, day }: Props) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      ...queryOptionsOf({ bot, day }),
      queryFn: (token) => tradesOfDay(bot, day, token),
      idOf: idOfPair,
    })}
    Row={GridSpreadCardView}
    header={<DayTotal bot={bot} day={day} />}
  />
);

/**
 * Counterpart of `Trades` for bots without trade profit. It needs its own `idOf`, as payments have
 * other fields than pairs.
 */
const Payments = ({ bot, day }: Props) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      ...queryOptionsOf({ bot, day }),
      queryFn: (token) => paymentsOfDay(bot, day, token),
      idOf: idOfPayment,
    })}
    Row={PaymentRow}
    header={<DayTotal bot={bot} day={day} />}
  />
);

/** Trades or payments that made up the profit of one day. */
export default function DaySheet({ bot, day, onDone }: Props & { onDone: () => void }) {
  const st = useStr();
  const { month_day } = useDateFormatter();
  // Both lists call `useRecords` themselves, so choosing the component also chooses the request:
  // the other list isn't mounted and loads nothing.
  const Records = hasTradeProfit(bot) ? Trades : Payments;
  return (
    <SheetFrame isFixed title={st('bot_records_day_utc', { date: month_day(day.time) })} onClose={onDone}>
      <View style={styles.list}>
        <Records bot={bot} day={day} />
      </View>
    </SheetFrame>
  );
}

// The rows have their own padding.
const styles = StyleSheet.create({ list: { flex: 1, marginHorizontal: -16 } });

import { Text, View } from 'react-native';
import { map } from 'rxjs';
import { usePriceText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { usePagedList } from '@/component/list/usePagedList';
import { decimalTextField, defineRecord, id, time as timeField } from '@/network/answer/fields';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { Fields } from '@/network/request/requests';
import { toListPage } from '@/wallet/history/tokenPage';
import { costTextOf, journalPageSize, queryCoinJournal } from '@/wallet/journal/journalRequests';

const toEntry = defineRecord({
  id: id(),
  time: timeField(),
  type: id('biz_type'),
  amount: decimalTextField(),
  /** Average cost after the transaction, in USDT. */
  costPrice: { read: costTextOf },
});
type JournalEntry = ReturnType<typeof toEntry>;

/** Transactions of a coin, newest first. `params`: `coin`, and optionally the filters `biz_type` and `start_time`. */
export const useCoinJournalData = (params: Fields) =>
  usePagedList({
    key: ['wallet', 'journal', 'entries', params],
    queryFn: (page_token = '') =>
      queryCoinJournal({ ...params, limit: journalPageSize, page_token }).pipe(map(toListPage(toEntry))),
  });

interface Props {
  entry: JournalEntry;
  /** Name of the transaction type. */
  name: string;
  /** False for USDT, which has no average cost. */
  hasCost: boolean;
}

/** Column widths, shared by the rows and the header. */
export const columns = { date: { width: '26%' }, type: { width: '28%' } } as const;

/** A transaction: time, type, amount, and the average cost after it. */
export const CoinJournalItemView = ({ entry: { time, amount, costPrice }, name, hasCost }: Props) => {
  const style = useStyle(styles);
  const num = useNum();
  const { year_day, hour_minute } = useDateFormatter();
  const priceText = usePriceText();
  return (
    <View style={style.row}>
      <View style={columns.date}>
        <Text style={style.text}>{year_day(time)}</Text>
        <Text style={style.note}>{hour_minute(time)}</Text>
      </View>
      <Text style={[style.text, columns.type]}>{name}</Text>
      <View style={style.figures}>
        <Text style={[style.text, style.amount]}>{num(amount, { precision: 8, sign: 'always' })}</Text>
        {hasCost && <Text style={style.note}>{priceText(costPrice)}</Text>}
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  figures: { flex: 1, alignItems: 'flex-end' },
  text: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  amount: { fontWeight: '600' },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));

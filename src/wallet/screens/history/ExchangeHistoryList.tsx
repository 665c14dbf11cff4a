/*
 * Lists the user's coin conversions page by page. `usePagedList` asks for a page by its token,
 * `readConversion` turns the entries into records, and each record becomes a row with the received
 * amount above the paid one. Titles, dates and amounts are formatted only when a row renders, so
 * the records themselves hold no translated text.
 */
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { map } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { type Translate, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { NumOptions } from '@/network/number/formatNumber';
import { balanceFormat, costFormat } from '@/network/number/moneyFormat';
import { withSign } from '@/platform/device/isRTL';
import { conversionRecords, readConversion } from '@/wallet/conversion/conversionRecords';
import { toListPage } from '@/wallet/history/tokenPage';
import { RecordRow } from './RecordRow';

/**
 * Taken from the reader, so the rows follow any change in what it returns.
 */
type ConversionRecord = ReturnType<typeof readConversion>;

const useConvertRecord = () =>
  usePagedList({
    key: ['wallet', 'records', 'conversion'],
    // The token selects the page to load; `toListPage` brings the response into the form that the
    // paged list expects.
    queryFn: (page_token) => conversionRecords(page_token).pipe(map(toListPage(readConversion))),
  });

const kinds = {
  EXCHANGE_COIN: 'conver.record.status.exchange',
  DESTROY_COIN: 'conver.record.status.destroy',
  SPLIT_COIN: 'conver.record.status.split',
  MERGE_COIN: 'conver.record.status.merge',
  AIRDROP_COIN: 'conver.record.status.airdrop',
} as const;

/** Title of a record by its type, "conversion" by default. Empty for types that this version doesn't know. */
const titleOf = ({ type = 'EXCHANGE_COIN' }: Pick<ConversionRecord, 'type'>, st: Translate): string => {
  // Compares the names instead of indexing `kinds`, because `type` can be a name that isn't among
  // its keys.
  const kind = Object.entries(kinds).find(([name]) => name === type)?.[1];
  return kind ? st(kind) : '';
};

/**
 * Both amounts belong to the same record: `to` is what came in, with a plus, and `from` is what
 * was given, with a minus.
 */
const ExchangeHistoryItem = ({ record }: { record: ConversionRecord }) => {
  const st = useStr();
  const num = useNum();
  const { year_minute } = useDateFormatter();
  const { green } = useTheme();
  const { fromCoin, fromAmount, toCoin, toAmount } = record;
  // A missing amount becomes "--" without a sign, whereas zero is a known amount and is formatted.
  // The sign is added after formatting, through `withSign`, which is given the finished text. The
  // coin's display name replaces its code in that text.
  const amountOf = (amount: string | undefined, sign: '+' | '-', coin: string, format: NumOptions) =>
    amount === undefined
      ? '--'
      : withSign(sign, num(amount, { ...format, coin: SymbolDataProvider.getCoinDisplay(coin) }));
  return (
    <RecordRow
      icon={<CircleCheck size={20} color={green} />}
      title={titleOf(record, st)}
      note={year_minute(record.time)}
      amount={amountOf(toAmount, '+', toCoin, balanceFormat(toAmount, toCoin))}
      amountNote={amountOf(fromAmount, '-', fromCoin, costFormat(fromAmount, fromCoin))}
    />
  );
};

/** Conversions between coins. */
export const ExchangeHistoryList = () => (
  <PagedList
    list={useConvertRecord()}
    keyExtractor={({ id }) => id}
    renderItem={({ item }) => <ExchangeHistoryItem record={item} />}
  />
);

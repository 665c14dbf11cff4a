import CircleCheck from 'lucide-react-native/icons/circle-check';
import { useTranslators } from '@/base/texts/numbers';
import { useTheme } from '@/base/theme/styles';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { calcStatus, useConvertRecord } from '../../history/otherRecords';
import type { ConversionRecord } from '../../swap/conversion';
import { RecordList, RecordRow } from './RecordList';

const ExchangeHistoryItem = ({ record }: { record: ConversionRecord }) => {
  const { $st, $num } = useTranslators();
  const { year_minute } = useDateFormatter();
  const { green } = useTheme();
  const textOf = (coin: string, sign: string, amount?: string) =>
    amount === undefined ? '--' : `${sign}${$num(amount, { coin: SymbolDataProvider.getCoinDisplay(coin) })}`;
  return (
    <RecordRow
      icon={<CircleCheck size={20} color={green} />}
      title={calcStatus(record, $st)}
      note={year_minute(record.time)}
      amount={textOf(record.toCoin, '+', record.toAmount)}
      amountNote={textOf(record.fromCoin, '-', record.fromAmount)}
    />
  );
};

/** What has been turned into other coins. */
export const ExchangeHistoryList = () => (
  <RecordList
    pages={useConvertRecord()}
    keyOf={({ id }) => id}
    draw={(record) => <ExchangeHistoryItem record={record} />}
  />
);

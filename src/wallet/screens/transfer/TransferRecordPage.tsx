import { SignedInPage } from '@/account/views/SignedInPage';
import { useTranslators } from '@/base/texts/numbers';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useTransferRecords } from '../../transfer/transfer';
import { RecordList, RecordRow } from '../history/RecordList';

const Records = () => {
  const { $st, $num } = useTranslators();
  const { year_second } = useDateFormatter();
  return (
    <RecordList
      pages={useTransferRecords()}
      keyOf={({ id }) => id}
      draw={({ coin, from, amount, time }) => (
        <RecordRow
          icon={<IconCoinMarket target={coin} size={32} />}
          title={$st(from === 'BOT_ACCOUNT' ? 'transfer_record_to_futures' : 'transfer_record_to_bot')}
          note={year_second(time)}
          amount={$num(amount, { coin })}
        />
      )}
    />
  );
};

/** What has been moved between the user's own accounts. */
export default function TransferRecordPage() {
  const { $st } = useTranslators();
  return (
    <SignedInPage title={$st('transfer_records')}>
      <Records />
    </SignedInPage>
  );
}

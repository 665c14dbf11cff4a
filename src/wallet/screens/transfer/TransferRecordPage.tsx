import { map } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useTranslators } from '@/base/texts/numbers';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { toListPage } from '../../history/tokenPage';
import { TransferAccountType, transferRecords, transfersKey } from '../../transfer/transfer';
import { RecordRow } from '../history/RecordRow';

const { BOT_ACCOUNT, TRADER_ACCOUNT } = TransferAccountType;

const toRecord = ({ transfer_id, direction, coin, amount, timestamp, status }: Data) => ({
  id: String(transfer_id),
  from: direction === 'bot-trader' ? BOT_ACCOUNT : TRADER_ACCOUNT,
  coin: textOf(coin) ?? '',
  amount: textOf(amount) ?? '',
  time: numberOf(timestamp),
  isUnderWay: status === 'PROCESSING',
});

const Records = () => {
  const { $st, $num } = useTranslators();
  const { year_second } = useDateFormatter();
  const list = usePagedList({
    key: transfersKey,
    ask: (page_token) => transferRecords(page_token).pipe(map(toListPage(toRecord))),
  });
  return (
    <PagedList
      list={list}
      keyExtractor={({ id }) => id}
      renderItem={({ item: { coin, from, amount, time, isUnderWay } }) => (
        <RecordRow
          icon={<IconCoinMarket target={coin} size={32} />}
          title={$st(from === BOT_ACCOUNT ? 'transfer_record_to_futures' : 'transfer_record_to_bot')}
          note={year_second(time)}
          amount={$num(amount, { coin })}
          amountNote={isUnderWay ? $st('dw_record_status_processing') : undefined}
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

import { map } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import {
  decimalTextField,
  defineRecord,
  enumValue,
  id as idField,
  text,
  time as timeField,
} from '@/network/answer/fields';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { toListPage } from '@/wallet/history/tokenPage';
import { RecordRow } from '@/wallet/screens/history/RecordRow';
import { transferRecords, transfersKey } from '@/wallet/transfer/transfer';

const toRecord = defineRecord({
  id: idField('transfer_id'),
  direction: enumValue(['bot-trader', 'trader-bot']),
  coin: idField(),
  amount: decimalTextField(),
  time: timeField('timestamp'),
  status: text(),
});

/** "bot" is the account for spot trading, bots and earn products, "trader" the futures account. */
const titles = {
  'bot-trader': 'transfer_record_to_futures',
  'trader-bot': 'transfer_record_to_bot',
  unknown: 'transfer',
} as const;

const Records = () => {
  const st = useStr();
  const num = useNum();
  const { year_second } = useDateFormatter();
  const list = usePagedList({
    key: transfersKey,
    queryFn: (page_token) => transferRecords(page_token).pipe(map(toListPage(toRecord))),
  });
  return (
    <PagedList
      list={list}
      keyExtractor={({ id }) => id}
      renderItem={({ item: { coin, direction, amount, time, status } }) => (
        <RecordRow
          icon={<IconCoinMarket target={coin} size={32} />}
          title={st(titles[direction])}
          note={year_second(time)}
          amount={num(amount, { coin })}
          // The list contains no failed transfers.
          amountNote={status === 'PROCESSING' ? st('dw_record_status_processing') : undefined}
        />
      )}
    />
  );
};

/** Transfers between the user's accounts. */
export default function TransferRecordPage() {
  const st = useStr();
  return (
    <SignedInPage title={st('transfer_records')}>
      <Records />
    </SignedInPage>
  );
}

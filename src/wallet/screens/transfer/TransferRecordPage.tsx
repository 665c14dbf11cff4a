/*
 * Shows the user's past transfers as a paged list inside `SignedInPage`. `Records` loads the pages
 * with `transferRecords` under `transfersKey` and turns each record into a `RecordRow`. The
 * direction of a record selects its title from `titles`, and its coin is used for both the icon
 * and the formatted amount.
 */
import { SignedInPage } from '@/account/views/SignedInPage';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { RecordRow } from '@/wallet/screens/history/RecordRow';
import { transferRecords, transfersKey } from '@/wallet/transfer/transferRecords';

/** "bot" is the account for spot trading, bots and earn products, "trader" the futures account. */
const titles = {
  'bot-trader': 'transfer_record_to_futures',
  'trader-bot': 'transfer_record_to_bot',
  unknown: 'transfer',
} as const;

/**
 * A record with the direction `trader-bot` and the status `PROCESSING` gets the title
 * `transfer_record_to_bot` and a note about its progress. With another status, `amountNote` is
 * `undefined`, so a finished transfer shows just its amount.
 */
const Records = () => {
  const st = useStr();
  const num = useNum();
  const { year_second } = useDateFormatter();
  const list = usePagedList({ key: transfersKey, queryFn: transferRecords });
  return (
    <PagedList
      list={list}
      keyExtractor={({ transfer_id }) => transfer_id}
      renderItem={({ item: { coin, direction, amount, timestamp, status } }) => (
        <RecordRow
          icon={<IconCoinMarket target={coin} size={32} />}
          title={st(titles[direction])}
          note={year_second(timestamp)}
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

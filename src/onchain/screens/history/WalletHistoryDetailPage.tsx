/*
 * Shows the details of one transaction, which is loaded by the `tx_id` of the route and polled
 * while it is pending. The page component owns the query and passes the latest record to `Detail`,
 * which derives the header, the rows and the available buttons from it on each render, so no copy
 * of the transaction can become outdated. `Detail` is mounted only once there is a record, as its
 * hooks need one. Speeding up or cancelling goes through a fee sheet, and the page closes only if
 * the request was accepted.
 */
import { ScrollView } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { createGoBack, navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { ButtonRow } from '@/component/button/ButtonRow';
import { ShareButton } from '@/component/button/ShareButton';
import { useEffectOnce } from '@/component/hooks/timing';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { AddressUtils } from '@/onchain/address';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import { backToWalletHistory } from '@/onchain/backTo';
import { operationLockKey } from '@/onchain/operations/operationKinds';
import { type HistoryRecord, isTransactionPending } from '@/onchain/records/ownWallet';
import { WalletReportUtils } from '@/onchain/reports';
import { WalletAccountService } from '@/onchain/requests';
import { useTrelmSharePictureHandler } from '@/onchain/share/useTrelmSharePictureHandler';
import { tokenWithProfit } from '@/onchain/swap/swapFacts';
import { convertHistoryItem, historyTitle } from '@/onchain/views/history/historySummary';
import { checksumAddress } from '@/wallet/address/ethereum';
import { getBlockExplorerUrl } from '@/wallet/history/blockExplorers';
import { type DetailRow, HistoryDetailRow } from './HistoryDetailRow';
import { HistoryHeader } from './HistoryHeader';
import { replaceTransaction } from './replaceTransaction';

/** Milliseconds between updates of a pending transaction: half a block. */
const pollInterval = 6000;

/** Shows the whole address, as it is easy to create one with the same first and last digits. */
const addressRow = (title: string, address: string | undefined): DetailRow =>
  address
    ? { title, content: checksumAddress(address), copyableText: checksumAddress(address) }
    : { title, content: '--' };

/**
 * Builds the rows in the order in which they are displayed: addresses, fee, transaction id. The id
 * row is the only one that is present for every record.
 */
const useDetailRows = (record: HistoryRecord): DetailRow[] => {
  const st = useStr();
  const format = useWalletFormatters();
  const { tx_type, tx_hash, status, wallet_address, transfer_in, transfer_out, gas } = record;
  // A pending transaction without a hash doesn't count as never sent, so its expected fee is still
  // shown. Only a final status without a hash hides it.
  const wasNeverSent = !tx_hash && (status === 'failed' || status === 'cancelled');
  // A missing amount or price becomes NaN, which carries through the multiplication, so one
  // unknown factor makes the whole fee unknown and its row is left out. With 0.001 ETH at 2500
  // dollars, the value is 2.5, displayed as "$2.50".
  const feeValue = new SafeDecimal(gas?.fee_amount ?? 'NaN').times(gas?.eth_usd_price ?? 'NaN');
  // The function for `tx_type` is called immediately, so each type needs an entry here, even if it
  // adds no rows. A missing one would throw during rendering. In both transfers, the user's own
  // address comes first and the other party second.
  const addressRows = {
    transfer_in: () => [
      addressRow(st('trade_wallet_history_action_receive'), wallet_address),
      addressRow(st('transfer_from_account'), transfer_in?.from_address),
    ],
    transfer_out: () => [
      addressRow(st('trade_wallet_history_action_send'), wallet_address),
      addressRow(st('approve_to_account'), transfer_out?.to_address),
    ],
    swap: () => [],
    approve: () => [],
    unknown: () => [],
  }[tx_type]();
  // Attached only to a row that has a hash, so `tx_hash` is present when this runs. If there is no
  // explorer URL, the press does nothing.
  const openExplorer = () => {
    const coinName = convertHistoryItem(record).target?.symbol ?? '';
    const url = getBlockExplorerUrl({ coinName, protocol: 'ERC20', address: wallet_address, txId: tx_hash });
    if (url) navigate('webview', { url });
  };
  // Shown in place of the transaction id while there is none.
  const states: Partial<Record<HistoryRecord['status'], string>> = {
    pending: st('trade_wallet_history_status_processing'),
    cancelling: st('trade_wallet_history_status_cancelling'),
  };
  return [
    ...addressRows,
    // The sender of received coins has paid the fee. Transactions that never reached the network have cost none.
    ...(isKnownNumber(feeValue) && tx_type !== 'transfer_in' && !wasNeverSent
      ? [{ title: st('trade_wallet_history_wallet_fee'), content: format.dollars(feeValue) }]
      : []),
    tx_hash
      ? {
          title: st('trade_wallet_history_id'),
          content: AddressUtils.toDisplayString(tx_hash),
          onLink: openExplorer,
        }
      : { title: st('trade_wallet_history_id'), content: states[status] ?? '--' },
  ];
};

/**
 * Stays mounted while polling replaces the record, so a status change updates the header, rows and
 * buttons in place.
 */
const Detail = ({ record }: { record: HistoryRecord }) => {
  const st = useStr();
  const style = useStyle(styles);
  const rows = useDetailRows(record);
  // The lock is shared by wallet operations, so both buttons are disabled while one is running,
  // not just the button that was pressed.
  const isBusy = useBusy(operationLockKey);
  const { status, tx_type, tx_id, tx_hash } = record;
  useEffectOnce(() => WalletReportUtils.reportMainHistoryDetail(status, tx_type, tx_id, tx_hash));
  // The back function has to be created before the wait, while this page is still the current one.
  // Closing the fee sheet without a choice gives false, and the page stays open with its buttons.
  const replace = async (opType: 'speedUp' | 'cancel') => {
    // Closes only this page, even if the user has opened another one meanwhile.
    const leave = createGoBack();
    if (await replaceTransaction(opType, record)) leave();
  };
  // The buttons depend on the exact status "pending": a transaction that is already being
  // cancelled can't be replaced again from here. Received transfers have no buttons, as only the
  // sender can replace them. The footer is outside the scroll view and stays visible with long
  // content.
  return (
    <>
      <ScrollView contentContainerStyle={style.content}>
        <HistoryHeader record={record} />
        {rows.map((row, index) => (
          <HistoryDetailRow key={row.title} row={row} isLast={index === rows.length - 1} />
        ))}
      </ScrollView>
      {status === 'pending' && tx_type !== 'transfer_in' && (
        <PageFooter>
          <ButtonRow
            actions={[
              { text: st('onchain_cancel'), disabled: isBusy, onPress: () => void replace('cancel') },
              { text: st('onchain_speed_up'), disabled: isBusy, onPress: () => void replace('speedUp') },
            ]}
          />
        </PageFooter>
      )}
    </>
  );
};

/** Details of a transaction. */
export default function WalletHistoryDetailPage() {
  const st = useStr();
  // Without parameters, the id becomes an empty string. That disables the query and leads to the
  // empty state below, instead of a request without an id.
  const { tx_id = '' } = useParams('WalletHistoryDetailPage') ?? {};
  const detailQuery = useQuery({
    ...WalletAccountService.getAssetHistoryDetail({ tx_id }),
    enabled: tx_id !== '',
    // Evaluated with the last loaded record, so polling ends by itself as soon as the transaction
    // is no longer pending.
    refetchInterval: (last) => (isTransactionPending(last?.status) ? pollInterval : undefined),
  });
  const { data } = detailQuery;
  const share = useTrelmSharePictureHandler('history_detail');
  // Only completed swaps have a profit to share.
  const token = data?.swap && data.status === 'success' ? tokenWithProfit(data.swap) : undefined;
  // The order matters: data comes first, so a failed update doesn't replace a record that is still
  // available by an error. Loading and errors are shown only if there is an id to load.
  const content = () => {
    if (data) return <Detail record={data} />;
    if (tx_id) return <PageLoadingOrError query={detailQuery} />;
    return (
      <EmptyComponent
        text={st('onchain_transaction_none')}
        buttonText={st('onchain_transaction_all')}
        onPress={backToWalletHistory}
        style={{ paddingTop: 96 }}
      />
    );
  };
  // The general title is used until the record has arrived.
  return (
    <SignedInPage
      title={st(data ? historyTitle(data) : 'onchain_transaction')}
      right={data && token && <ShareButton onPress={() => share({ ...data, token, isOwn: true })} />}
    >
      {content()}
    </SignedInPage>
  );
}

const styles = createStyles(() => ({
  content: { paddingHorizontal: 16, paddingBottom: 24 },
}));

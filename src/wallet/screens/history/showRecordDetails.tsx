import Copy from 'lucide-react-native/icons/copy';
import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { runAndCloseSheets } from '@/component/alert/showQuestion';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButtonType } from '@/component/button/VButton';
import { ParamsList } from '@/component/row/ParamsList';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { copyText } from '@/component/toast/copyText';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { getBlockExplorerUrl } from '@/wallet/history/blockExplorers';
import { lookupTxIdWithCoin } from '@/wallet/history/lookupTxIdWithCoin';
import { useAllDWCoinsHistories } from '@/wallet/history/records';
import { getDWRecordStatusDesc, transferMethodOf } from '@/wallet/history/recordTexts';
import { type DWRecordStatus, WITHDRAW_REJECT_REASON } from '@/wallet/history/transaction';
import type { HistoryRecord } from '@/wallet/history/useDWData';
import { receiverText } from '@/wallet/withdrawal/receivers';
import { AddressBookSheet } from './AddressBookSheet';

interface Props {
  record: HistoryRecord;
  /** Coin and chain; `undefined` while loading. */
  coin?: ChainCoin;
}

/** `tr_exception`: rejected by the travel rule. */
const unsentStatuses: ReadonlySet<unknown> = new Set<DWRecordStatus>(['failed', 'tr_exception', 'canceled']);

const showAddressSheet = ({ record, coin }: Props) => {
  // `currency` is the coin on its chain, such as "USDT_TRC20", and `coinName` the coin on any chain.
  const { address, currency, tag } = record;
  appSheet.push({
    content: (
      <AddressBookSheet
        onClose={() => appSheet.dismiss()}
        onWithdraw={runAndCloseSheets(() =>
          navigate('withdraw', { coin: coin?.coinName, currency, targetAddress: address, memo: tag }),
        )}
        onAddAddress={runAndCloseSheets(() =>
          navigate('AddressAddPage', { coin: coin?.coinName, currency, address, memo: tag }),
        )}
      />
    ),
  });
};

/** A long value that the user can copy, such as for support. */
const CopyableValue = ({ name, value }: { name: string; value: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity
      aria-label={st('wallet_copy_value', { name, value })}
      hitSlop={8}
      onPress={() => copyText(value)}
      style={style.copyable}
    >
      <Text style={style.value}>{value}</Text>
      <Copy size={16} color={secondary} />
    </TouchableOpacity>
  );
};

const copyable = (title: string, value?: string) => ({
  title,
  value: value && <CopyableValue name={title} value={value} />,
});

/** Details of a deposit or withdrawal. */
const RecordDetails = ({ record: openedRecord, coin }: Props) => {
  // Deposits and withdrawals can get another status while the sheet is open. This list doesn't contain payments by the exchange,
  // such as prizes: they never change, so the opened record is shown.
  const { records = [] } = useAllDWCoinsHistories(openedRecord.type);
  const record = records.find(({ id }) => id === openedRecord.id) ?? openedRecord;
  // Transfers to another user of the exchange are `internal`. Only the device that sent the coins knows their `receiver`.
  const { receiver } = openedRecord;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_second } = useDateFormatter();
  const { type, status, amount, fee, address, tag, txId, timestamp, internal, approvalReason } = record;
  const name = coin?.display_name ?? record.currency;
  const canReuseAddress =
    type === 'withdraw' &&
    !internal &&
    address !== undefined &&
    approvalReason !== WITHDRAW_REJECT_REASON.invalidAddress;
  // Withdrawals that were never sent have no fee.
  const hasFee = fee !== undefined && Number(fee) !== 0 && !unsentStatuses.has(status);
  const actions = [
    canReuseAddress && {
      type: VButtonType.default,
      text: st('dw_detail_more'),
      onPress: () => showAddressSheet({ record, coin }),
    },
    // Some chains have no explorer. The transaction id below can be copied.
    txId !== undefined &&
      coin &&
      getBlockExplorerUrl({ ...coin, txId }) !== undefined && {
        type: VButtonType.default,
        text: st('dw_detail_see'),
        onPress: () => {
          appSheet.dismissAll();
          lookupTxIdWithCoin(coin, txId);
        },
      },
  ].filter((action) => typeof action === 'object');
  const typeTitle = type === 'deposit' ? 'dw_detail_deposit' : 'dw_detail_withdrawal';
  return (
    <SheetFrame
      title={st(receiver ? 'withdraw_internal_title' : typeTitle)}
      onClose={() => appSheet.dismiss()}
      actions={actions}
    >
      <Text style={style.amount}>{num(amount, { coin: name })}</Text>
      <ParamsList
        omitEmpty
        data={[
          { title: st('word_status'), value: getDWRecordStatusDesc(record, coin, st) },
          { title: st('word_time'), value: year_second(timestamp) },
          receiver
            ? { title: st('withdraw_receiver'), value: receiverText(receiver) }
            : {
                title: st(internal ? 'word_type' : 'deposit_network'),
                value: transferMethodOf(record, coin, st),
              },
          { title: st('withdraw_fee'), value: hasFee ? num(fee, { coin: name }) : undefined },
          // The user has selected this receiver by account, and never saw the address.
          copyable(st('withdraw_address'), receiver ? undefined : address),
          copyable(st('withdraw_memo'), receiver ? undefined : tag),
          copyable(st('dw_detail_transaction'), txId),
        ]}
      />
    </SheetFrame>
  );
};

export const showRecordDetails = (props: Props) => appSheet.push({ content: <RecordDetails {...props} /> });

const styles = createStyles((t) => ({
  amount: {
    marginBottom: 20,
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
  copyable: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  value: {
    flexShrink: 1,
    ...font.body,
    fontWeight: '600',
    textAlign: 'right',
    wordBreak: 'break-all',
    color: t.accent,
  },
}));

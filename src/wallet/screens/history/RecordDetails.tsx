/*
 * Shows a deposit or withdrawal in a sheet. `showRecordDetails` pushes the sheet, whose buttons
 * depend on the record: one offers its address again or just closes, the other looks up the
 * transaction. From the first, `showAddressSheet` pushes a second sheet that leads to a new
 * withdrawal or to the address book, with the record's address and memo filled in.
 */
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Text } from 'react-native';
import { thenAll } from '@/component/alert/ask';
import { VButtonType } from '@/component/button/VButton';
import { ParamsList } from '@/component/list/ParamsList';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { DWRecordStatus, WalletCoin } from '@/wallet/terms';
import { lookupTxIdWithCoin } from '@/wallet/history/lookupTxIdWithCoin';
import { getDWRecordStatusDesc, wayOf } from '@/wallet/history/recordTexts';
import type { HistoryRecord } from '@/wallet/history/useDWData';
import { AddressBookSheet } from './AddressBookSheet';

interface Props {
  record: HistoryRecord;
  coin?: WalletCoin;
}

/**
 * Statuses whose fee is hidden: a `canceled` record with a fee of 1 gets no fee value below. The
 * set is typed as `unknown` so that `has` takes a status of any type, while the entries are still
 * checked against `DWRecordStatus`.
 */
const unsent: ReadonlySet<unknown> = new Set<DWRecordStatus>(['failed', 'tr_exception', 'canceled']);

/**
 * Both pages get the record's own `currency` as well as the coin's name, so that the currency is
 * still passed on while `coin` is undefined.
 */
const showAddressSheet = ({ record, coin }: Props) => {
  const { address, currency, tag } = record;
  appSheet.push({
    snapPoints: [300],
    content: (
      <AddressBookSheet
        onClose={() => appSheet.dismiss()}
        onWithdraw={thenAll(() =>
          navigate('withdraw', { coin: coin?.coinName, currency, targetAddress: address, memo: tag }),
        )}
        onAddAddress={thenAll(() =>
          navigate('AddressAddPage', { coin: coin?.coinName, currency, address, memo: tag }),
        )}
      />
    ),
  });
};

/** All that is known of a deposit or a withdrawal. */
const RecordDetails = ({ record, coin }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_second } = useDateFormatter();
  const { type, status, amount, fee, address, tag, txId, timestamp, internal } = record;
  // Without a loaded coin, amounts are labelled with the record's `currency`.
  const name = coin?.display_name ?? record.currency;
  // False for deposits, internal transfers and records without an address. The first button then
  // closes the sheet instead of opening the one for the address.
  const canReuse = type === 'withdraw' && !internal && address !== undefined;
  // What was never sent has cost nothing.
  const hasFee = fee !== undefined && Number(fee) !== 0 && !unsent.has(status);
  const more = {
    type: VButtonType.default,
    text: canReuse ? st('dw_detail_more') : st('common_close'),
    onPress: () => (canReuse ? showAddressSheet({ record, coin }) : appSheet.dismiss()),
  };
  // False without a transaction id, which leaves `more` as the only button.
  const see = txId !== undefined && {
    type: VButtonType.default,
    text: st('dw_detail_see'),
    // Dismisses the whole stack, not just this sheet, before the transaction is looked up.
    onPress: () => {
      appSheet.dismissAll();
      lookupTxIdWithCoin(coin, txId);
    },
  };
  return (
    <SheetFrame
      title={st(type === 'deposit' ? 'dw_detail_deposit' : 'dw_detail_withdrawal')}
      onClose={() => appSheet.dismiss()}
      actions={see ? [more, see] : [more]}
    >
      <Text style={style.amount}>{num(amount, { coin: name })}</Text>
      <ParamsList
        skipsEmpty
        data={[
          { title: st('word_status'), value: getDWRecordStatusDesc(record, coin, st) },
          { title: st('word_time'), value: year_second(timestamp) },
          {
            title: st(internal ? 'word_type' : 'deposit_network'),
            value: wayOf(record, coin, st),
          },
          { title: st('withdraw_fee'), value: hasFee ? num(fee, { coin: name }) : undefined },
          { title: st('withdraw_address'), value: address },
          { title: st('withdraw_memo'), value: tag },
          { title: st('dw_detail_transaction'), value: txId },
        ]}
      />
    </SheetFrame>
  );
};

export const showRecordDetails = (props: Props) =>
  appSheet.push({ snapPoints: [560], content: <RecordDetails {...props} /> });

const styles = createStyles((t) => ({
  amount: {
    marginBottom: 20,
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
}));

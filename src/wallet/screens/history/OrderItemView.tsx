import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { AlertOb } from '@/component/alert/AlertOb';
import { showExplanation } from '@/component/alert/showExplanation';
import { ForwardLink } from '@/component/button/ForwardLink';
import { VButton } from '@/component/button/VButton';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { toast } from '@/component/toast/toast';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { withSign } from '@/platform/device/isRTL';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { DWOrderUtils } from '@/wallet/history/cancelWithdrawal';
import {
  getDepositEndDesc,
  getDWRecordStatusDesc,
  getWithdrawEndDesc,
  isHeld,
  isSent,
  transferMethodOf,
} from '@/wallet/history/recordTexts';
import type { DWRecordStatus, WalletTransaction } from '@/wallet/history/transaction';
import type { HistoryRecord } from '@/wallet/history/useDWData';
import { useTravelRuleName } from '@/wallet/views/travelRule/useTravelRuleName';
import { receiverText } from '@/wallet/withdrawal/receivers';
import { DWStep } from './DWStep';
import { RecordSummary } from './RecordSummary';
import { showRecordDetails } from './showRecordDetails';

/** Statuses with an explanation. "tr" stands for the travel rule. */
const statusWithInfo: ReadonlySet<unknown> = new Set<DWRecordStatus>([
  'reviewing',
  'processing',
  'withdrawing',
  'tr_pending',
]);
/** Records with these statuses have a link to support, or to what the user can do. */
const failedStatuses: ReadonlySet<unknown> = new Set<DWRecordStatus>([
  'failed',
  'tr_exception',
  'risk',
  'irregular',
]);

/** Text ids of the explanation of a status in `statusWithInfo`. */
const explanationOf = (record: HistoryRecord) => {
  const isDeposit = record.type === 'deposit';
  if (record.status === 'reviewing')
    return {
      title: 'dw_record_status_reviewing',
      content: isDeposit ? 'deposit_status_reviewing_desc' : 'withdraw_status_reviewing_desc',
    } as const;
  const title = 'dw_record_status_processing';
  if (isDeposit) return { title, content: 'deposit_status_processing_desc' } as const;
  const content = isHeld(record) ? 'withdraw_status_held_desc' : 'withdraw_status_processing_desc';
  return { title, content } as const;
};

const Status = ({ record, coin }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { status } = record;
  const name = getDWRecordStatusDesc(record, coin, st);
  const explain = () => {
    const { title, content } = explanationOf(record);
    showExplanation({ title: st(title), content: st(content) });
  };
  const textStyle = [style.status, failedStatuses.has(status) && style.wrong];
  // The status of a sent withdrawal explains itself.
  if (!statusWithInfo.has(status) || isSent(record)) return <Text style={textStyle}>{name}</Text>;
  return (
    <View>
      <DottedUnderlineText value={name} onPress={explain} textStyle={textStyle} />
    </View>
  );
};

const Cancel = ({ record, amount }: { record: WalletTransaction; amount: string }) => {
  const st = useStr();
  const isBusy = useBusy(`withdrawal/${record.id}`);
  const cancel = () => {
    const confirmation = AlertOb({
      title: st('dw_record_cancel_title'),
      content: amount,
      cancelText: st('dw_record_cancel_keep'),
      okText: st('dw_record_cancel_it'),
    });
    // `text`: why the withdrawal isn't cancelled.
    void DWOrderUtils.cancelWithdraw(record, confirmation, (isCancelled, text) =>
      toast(isCancelled ? st('dw_record_status_canceled') : text, 4000),
    );
  };
  return (
    <VButton
      text={st('dw_record_cancel')}
      // Distinguishes the buttons for screen readers.
      owner={amount}
      loading={isBusy}
      onPress={cancel}
      style={{ minHeight: 40 }}
    />
  );
};

const SupportLink = () => (
  <ForwardLink
    text={useStr()('dw_record_support')}
    onPress={() => navigate('CustomSupport')}
    style={useStyle(styles).support}
  />
);

/**
 * Link for an `irregular` deposit. It was stopped by the travel rule, which requires the user's name: without one, the link opens
 * its form, and otherwise support.
 */
const NameLink = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { name, edit } = useTravelRuleName();
  return name === '' ? (
    <ForwardLink text={st('travel_rule_enter_name')} onPress={edit} style={style.support} />
  ) : (
    <SupportLink />
  );
};

interface Props {
  record: HistoryRecord;
  /** Coin and chain; `undefined` while loading. */
  coin?: ChainCoin;
}

/** A deposit or withdrawal with its status and actions. */
export const OrderItemView = ({ record, coin }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute } = useDateFormatter();
  const { type, status, receiver } = record;
  // Without `coin`, only the code of the coin on its chain is known, such as "USDT_TRC20".
  const [currency] = record.currency.split('_', 1);
  const name = coin?.display_name ?? currency;
  const amount = num(record.amount, { coin: name });
  const isDeposit = type === 'deposit';
  const minDeposit = coin?.limits?.deposit?.min;
  /** Why a deposit or withdrawal failed, and whether the coins of a withdrawal were returned. */
  const endText =
    getWithdrawEndDesc(record, st) ??
    getDepositEndDesc(
      record,
      minDeposit ? { amount: minDeposit, text: num(minDeposit, { coin: name }) } : undefined,
      st,
    );
  return (
    <View style={style.item}>
      <RecordSummary
        coin={coin?.coinName ?? currency}
        amount={Number.isNaN(Number(record.amount)) ? amount : withSign(isDeposit ? '+' : '-', amount)}
        notes={[
          receiver ? receiverText(receiver) : transferMethodOf(record, coin, st),
          year_minute(record.timestamp),
        ]}
        onPress={() => showRecordDetails({ record, coin })}
      >
        <Status record={record} coin={coin} />
      </RecordSummary>
      {status !== 'complete' && <DWStep record={record} />}
      {(endText !== undefined || failedStatuses.has(status)) && (
        <View style={style.end}>
          {endText !== undefined && <Text style={style.note}>{endText}</Text>}
          {failedStatuses.has(status) && (status === 'irregular' ? <NameLink /> : <SupportLink />)}
        </View>
      )}
      {record.canCancel && <Cancel record={record} amount={amount} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  item: { gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  // Directly below the text, so that the link isn't read as part of the next record.
  end: { marginTop: -8, paddingStart: 44 },
  support: { marginTop: -6, marginBottom: -12 },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  status: {
    flexShrink: 1,
    maxWidth: 130,
    ...font.label,
    color: t.secondary,
    textAlign: 'right',
  },
  wrong: { color: t.error },
}));

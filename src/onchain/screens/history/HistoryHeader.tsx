import Ban from 'lucide-react-native/icons/ban';
import Check from 'lucide-react-native/icons/check';
import Clock from 'lucide-react-native/icons/clock-3';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import type { HistoryRecord, HistoryTxStatus } from '@/onchain/records/ownWallet';
import { useWalletColors } from '@/onchain/views/brand';
import { convertHistoryItem } from '@/onchain/views/history/historySummary';
import { LargeAmount } from '@/onchain/views/token/LargeAmount';
import { WalletIconCoin, WalletIconCoinDual } from '@/onchain/views/token/WalletIconCoin';
import { withSign } from '@/platform/device/isRTL';

interface State {
  Icon: typeof Check;
  name: PlainMessageId;
  /** Explains the consequences for the user's coins. Not shown for coins that the user receives. */
  text?: PlainMessageId;
}

const states: Record<HistoryTxStatus, State> = {
  pending: { Icon: Clock, name: 'onchain_pending' },
  cancelling: { Icon: Clock, name: 'onchain_cancelling', text: 'onchain_may_go_through' },
  success: { Icon: Check, name: 'onchain_complete' },
  failed: { Icon: TriangleAlert, name: 'onchain_failed', text: 'onchain_failed_text' },
  cancelled: { Icon: Ban, name: 'onchain_cancelled', text: 'onchain_cancelled_text' },
};

/** Amount and status of a transaction. For a completed swap, such as "+250 USDT", "for 0.1 ETH" and "Complete". */
export const HistoryHeader = ({ record }: { record: HistoryRecord }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { error, secondary, accent } = useTheme();
  const { amber } = useWalletColors();
  const format = useWalletFormatters();
  const { year_minute } = useDateFormatter();
  // `source` is the paid token of a swap. Other transactions have only `target`. `amount` is what the user has received or paid.
  const { target, source, amount, symbol = '', sign, status, tx_type } = convertHistoryItem(record);
  const state = status === 'unknown' ? undefined : states[status];
  const color = {
    pending: amber,
    cancelling: amber,
    success: accent,
    failed: error,
    cancelled: secondary,
    unknown: secondary,
  }[status];
  const hasMovedNothing = status === 'failed' || status === 'cancelled';
  const hasReceivedSwap = source !== undefined && status === 'success';
  const unsignedAmountText = () => {
    // The received amount of a swap has too many decimals to display.
    if (hasReceivedSwap) return format.amount(amount);
    if (tx_type !== 'approve') return format.exact(amount);
    // `amount` is 0 for approvals, as they move no tokens. If the approved amount is unknown, only the token is shown.
    const approvedAmount = record.approve?.amount;
    return isKnownNumber(approvedAmount) ? format.exact(approvedAmount) : '';
  };
  // Unknown amounts are displayed as "--", without another sign.
  const displayedSign = isKnownNumber(amount) ? sign : '';
  const amountText = `${withSign(displayedSign, unsignedAmountText())} ${symbol}`.trim();
  const paidText =
    isKnownNumber(record.swap?.in_amount) &&
    st('onchain_paid_for', { amount: `${format.exact(record.swap.in_amount)} ${source?.symbol}` });
  const swapText = source && (hasReceivedSwap ? paidText : `${source.symbol} → ${target?.symbol ?? '--'}`);
  return (
    <View style={style.header}>
      {target &&
        (source ? (
          <WalletIconCoinDual source={source} target={target} />
        ) : (
          <WalletIconCoin token={target} size={44} />
        ))}
      <LargeAmount selectable style={hasMovedNothing && style.crossedOut}>
        {amountText}
      </LargeAmount>
      {swapText && <Text style={style.paid}>{swapText}</Text>}
      <View style={style.state}>
        {state && <state.Icon size={16} color={color} />}
        <Text style={[style.stateName, { color }]}>{state ? st(state.name) : '--'}</Text>
        {record.create_time > 0 && <Text style={style.time}>{year_minute(record.create_time)}</Text>}
      </View>
      {state?.text && tx_type !== 'transfer_in' && <Text style={style.text}>{st(state.text)}</Text>}
    </View>
  );
};

const styles = createStyles((t) => ({
  header: { alignItems: 'center', gap: 4, paddingTop: 16, paddingBottom: 20 },
  crossedOut: { color: t.secondary, textDecorationLine: 'line-through' },
  paid: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  state: { marginTop: 8, flexDirection: 'row', alignItems: 'center', gap: 4 },
  stateName: { ...font.body, fontWeight: '600' },
  time: { marginStart: 4, ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  text: { maxWidth: 300, ...font.label, color: t.secondary, textAlign: 'center' },
}));

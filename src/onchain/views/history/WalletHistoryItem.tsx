/*
 * Renders one row of the transaction history and opens the transaction's page when pressed.
 * `convertHistoryItem` reduces the different kinds of records to common fields, from which the row
 * picks its icons, its second line and its amount. The type decides what is described, while the
 * status decides whether a time or a state is shown and whether the amount is crossed out.
 */
import ArrowDownLeft from 'lucide-react-native/icons/arrow-down-left';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import ArrowUpRight from 'lucide-react-native/icons/arrow-up-right';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { AddressUtils } from '@/onchain/address';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import { RowFigures, TokenRow } from '@/onchain/views/token/TokenRow';
import { WalletIconCoin, WalletIconCoinDual } from '@/onchain/views/token/WalletIconCoin';
import { withSign } from '@/platform/device/isRTL';
import { convertHistoryItem, historyTitle } from './historySummary';

/**
 * `satisfies` requires an entry for each transaction type, so a new type fails to compile until it
 * is given an icon or an explicit `undefined`, which shows none.
 */
const icons = {
  transfer_in: ArrowDownLeft,
  transfer_out: ArrowUpRight,
  swap: ArrowLeftRight,
  approve: ShieldCheck,
  unknown: undefined,
} as const satisfies Record<HistoryRecord['tx_type'], unknown>;

/** Completed transactions show their time instead. */
const states: Partial<Record<HistoryRecord['status'], PlainMessageId>> = {
  pending: 'onchain_pending',
  cancelling: 'onchain_cancelling',
  failed: 'onchain_failed',
  cancelled: 'onchain_cancelled',
};

/** Address of the sender, recipient or spender. */
const counterpartOf = ({ tx_type, transfer_in, transfer_out, approve }: HistoryRecord) =>
  ({
    transfer_in: transfer_in?.from_address,
    transfer_out: transfer_out?.to_address,
    swap: undefined,
    approve: approve?.spender_address,
    unknown: undefined,
  })[tx_type];

/** A transaction of the wallet, with a rounded amount. Its page shows the exact one. */
export const WalletHistoryItem = ({ record }: { record: HistoryRecord }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary, error, colorWarning } = useTheme();
  const { hour_minute } = useDateFormatter();
  const format = useWalletFormatters();
  // `source` is the paid token of a swap. Other transactions have only `target`.
  const { status, tx_type, target, source, amount, symbol = '', sign } = convertHistoryItem(record);
  // Capitalized because JSX would take a lowercase name for a built-in element.
  const Icon = icons[tx_type];
  const state = states[status];
  // Takes precedence over `swapText` in the second line. It is `undefined` for swaps, which
  // therefore show their two tokens.
  const counterpart = counterpartOf(record);
  // A pending or cancelling transaction isn't included, as its outcome is still open.
  const hasMovedNothing = status === 'failed' || status === 'cancelled';
  // States without an entry, pending and cancelling, get the warning color.
  const stateColors: Partial<Record<typeof status, string>> = { failed: error, cancelled: secondary };
  // `undefined` without a paid token. A swap from USDC to ETH reads "USDC → ETH", or "USDC → --"
  // if the received token is missing.
  const swapText = source && `${source.symbol} → ${target?.symbol ?? '--'}`;
  // The order matters: a state with a text comes first, then the unknown status, and only what
  // remains is treated as completed and gets a time.
  const timeOrState = () => {
    if (state) return <Text style={{ color: stateColors[status] ?? colorWarning }}>{st(state)}</Text>;
    // This status has no text in `states`, so without this line it would show a time like a
    // completed transaction.
    if (status === 'unknown') return '--';
    // The comparison yields `false` for a time of 0, which renders nothing. `create_time &&` would
    // yield the 0 itself.
    return record.create_time > 0 && hour_minute(record.create_time);
  };
  // Approvals show just the symbol. Other types put the sign before the rounded amount, but leave
  // it out if the amount isn't a known number.
  return (
    <TokenRow onPress={() => navigate('WalletHistoryDetailPage', { tx_id: record.tx_id })}>
      {target &&
        (source ? (
          <WalletIconCoinDual source={source} target={target} />
        ) : (
          <WalletIconCoin token={target} size={36} />
        ))}
      <View style={style.words}>
        <View style={style.line}>
          {Icon && <Icon size={14} color={secondary} />}
          <Text numberOfLines={1} style={style.title}>
            {st(historyTitle(record))}
          </Text>
        </View>
        <Text numberOfLines={2} style={style.detail}>
          {counterpart ? AddressUtils.toDisplayString(counterpart) : swapText}
        </Text>
      </View>
      <RowFigures detail={timeOrState()}>
        <Text style={hasMovedNothing && style.crossedOut}>
          {tx_type === 'approve'
            ? symbol
            : `${withSign(isKnownNumber(amount) ? sign : '', format.roughly(amount))} ${symbol}`}
        </Text>
      </RowFigures>
    </TokenRow>
  );
};

/**
 * `words` takes the free width but may also shrink, so that long titles are cut off instead of
 * pushing out the figures.
 */
const styles = createStyles((t) => ({
  words: { flexShrink: 1, flexGrow: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  title: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  detail: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  crossedOut: { color: t.secondary, textDecorationLine: 'line-through' },
}));

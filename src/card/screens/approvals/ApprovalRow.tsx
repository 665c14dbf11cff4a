/*
 * Draws one payment as a pressable row: a status icon, the shop with its creation time, and the
 * amount above one more line of text. The countdown hook decides whether the payment still counts
 * as open. That flag picks the highlight, the status that is looked up, and whether the last line
 * shows the time left or the status. The row changes nothing itself: a press only runs the
 * callback that the list passes in.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useApprovalCountdown } from '@/card/approvals/useApprovalCountdown';
import { useVerifyStatus } from '@/card/approvals/useVerifyStatus';
import type { Approval } from '@/card/terms';
import { useCardFigures } from '@/card/useCardFigures';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DateUtils } from '@/network/date/DateUtils';

interface Props {
  approval: Approval;
  onPress: () => void;
}

/** Row of a payment approval. Pending ones are highlighted and show the time left. */
export const ApprovalRow = ({ approval, onPress }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { frame } = useTheme();
  const { formatAmount } = useCardFigures();
  // `timeLeft` is undefined if the server omits the end. The row then shows the status.
  const { isOpen, text: timeLeft } = useApprovalCountdown(approval);
  // The time can run out before the next update from the server.
  const isTimedOut = approval.status === 'PENDING' && !isOpen;
  // For example, a payment with status PENDING and no time left gets the icon, colour and text of
  // TIMEOUT, while one with status PASS is looked up as it is. Without an icon for the status, the
  // row draws an empty circle instead.
  const { color, source: Icon, text } = useVerifyStatus(isTimedOut ? { status: 'TIMEOUT' } : approval);
  return (
    <TouchableOpacity onPress={onPress} style={[style.row, isOpen && style.waiting]}>
      {Icon ? (
        <Icon size={24} strokeWidth={1.75} color={color} />
      ) : (
        <View style={[style.unknownStatus, { borderColor: frame }]} />
      )}
      <View style={style.texts}>
        <Text numberOfLines={2} style={style.shop}>
          {approval.merchant_name || '--'}
        </Text>
        <Text style={style.time}>
          {approval.create_at > 0 ? DateUtils.dateFormatter(approval.create_at, 'YEAR_MINUTE') : '--'}
        </Text>
      </View>
      <View style={style.end}>
        <Text style={style.amount}>{formatAmount(approval.amount, approval.currency)}</Text>
        {isOpen ? (
          <Text style={style.timeLeft}>{timeLeft ? st('card_approval_left', { time: timeLeft }) : text}</Text>
        ) : (
          <Text style={[style.status, { color }]}>{text}</Text>
        )}
      </View>
    </TouchableOpacity>
  );
};

/**
 * `end` doesn't shrink but takes at most half of the row, and `texts` fills the rest, so a long
 * shop name wraps instead of pushing the amount out. `unknownStatus` has the size of the icon, 24,
 * which keeps the texts of all rows aligned.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    paddingVertical: 12,
  },
  waiting: {
    marginVertical: 4,
    paddingHorizontal: 12,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.link,
    backgroundColor: t.primaryL1,
  },
  unknownStatus: { width: 24, height: 24, borderRadius: 12, borderWidth: 2 },
  texts: { flex: 1, gap: 2 },
  shop: { ...font.body, fontWeight: '600', color: t.accent },
  time: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  end: { flexShrink: 0, maxWidth: '50%', alignItems: 'flex-end', gap: 2 },
  amount: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  timeLeft: { ...font.label, fontWeight: '600', color: t.link, fontVariant: ['tabular-nums'] },
  status: { ...font.label },
}));

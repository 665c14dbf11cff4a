import ShieldAlert from 'lucide-react-native/icons/shield-alert';
import { ScrollView, Text, View } from 'react-native';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { mask, useHiddenAmounts } from '@/base/currency/hiddenAmounts';
import { DataReportTool } from '@/base/report/DataReportTool';
import { $st, type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useApprovalCountdown } from '@/card/approvals/useApprovalCountdown';
import { useVerifyStatus } from '@/card/approvals/useVerifyStatus';
import { changeCard } from '@/card/changeCard';
import { kindOf } from '@/card/kinds';
import { findExceededLimit, limitCoin, limitNames } from '@/card/money/spendingLimits';
import { payCardApi } from '@/card/requests';
import { StatusNotice } from '@/card/screens/overview/StatusNotice';
import type { Approval, ApprovalStatus, Card } from '@/card/terms';
import { useCardFigures } from '@/card/useCardFigures';
import { useCardBalance } from '@/card/useCards';
import { CardFace } from '@/card/views/CardFace';
import { PageBackgroundLight } from '@/card/views/PageBackgroundLight';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { ButtonRow } from '@/component/button/ButtonRow';
import { PageFooter } from '@/component/page/PageFooter';
import { FractionBar } from '@/component/progress/FractionBar';
import { ParamsList } from '@/component/row/ParamsList';
import { ErrorText } from '@/component/text/ErrorText';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { toast } from '@/component/toast/toast';
import { DateUtils } from '@/network/date/DateUtils';
import { useQuery } from '@/network/query/useQuery';

const outcomeTexts: Record<ApprovalStatus, PlainMessageId> = {
  // Shown if the response to a decision has no status.
  PENDING: 'card_done_decision',
  PASS: 'card_approval_approved',
  REJECT: 'pay_card_visa_verify_status_REJECT',
  TIMEOUT: 'pay_card_visa_verify_status_TIMEOUT',
};

/** Unlike `outcomeTexts.PASS`, the text doesn't send the user back to the shop. */
const showApproved = () => toast($st('pay_card_visa_verify_status_PASS'), 3000);

const timeText = (time: number) => (time > 0 ? DateUtils.dateFormatter(time, 'YEAR_MINUTE') : '--');

const TimeLeft = ({ text, share, isShort }: Omit<ReturnType<typeof useApprovalCountdown>, 'isOpen'>) => {
  const st = useStr();
  const style = useStyle(styles);
  const { error, accentSub } = useTheme();
  const color = isShort ? error : accentSub;
  if (text === undefined) return null;
  return (
    <View style={style.time}>
      <Text style={[style.timeText, { color }]}>{st('card_approval_left', { time: text })}</Text>
      <FractionBar share={share} color={color} style={style.timeBar} />
    </View>
  );
};

/** Text of the limit that a payment exceeds. Undefined if there is none, or if the limits or the exchange rate are unknown. */
const useExceededLimit = (card: Card, { amount, currency, cost }: Approval, enabled: boolean) => {
  const st = useStr();
  const { formatAmount } = useCardFigures();
  const { rates } = useExchangeRate();
  const limits = useQuery({ ...payCardApi.getSpendingLimits(card), enabled }).data;
  // `rates`: amount of each currency per US dollar. Only `cost` includes the fees, which count towards the limits.
  const usdAmount = Number(amount) / ({ USDT: 1, ...rates }[currency] ?? Number.NaN);
  const period = limits && findExceededLimit(cost === undefined ? usdAmount : Number(cost), limits);
  return period && `${st(limitNames[period])}: ${formatAmount(limits[period].amount_limit, limitCoin)}`;
};

interface Props {
  card: Card;
  approval: Approval;
  /** The payment was loaded after the page was opened, and the last update didn't fail. */
  isFresh: boolean;
  onDecided: (decidedApproval: Approval) => void;
}

/**
 * A card payment at an online shop, which asks the user to confirm in the app that the payment is theirs. Shows the details, with
 * buttons to approve or reject the payment while that is possible.
 */
export const ApprovalRequest = ({ card, approval, isFresh, onDecided }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const { formatAmount, formatDebt } = useCardFigures();
  const { id, status, merchant_name, create_at } = approval;
  // Users can't approve a payment without seeing its details.
  const isComplete = merchant_name !== '' && approval.amount !== 'NaN' && approval.currency !== '';
  const { isOpen, ...countdown } = useApprovalCountdown(approval);
  const isTimedOut = status === 'PENDING' && !isOpen;
  const { color, source: Icon, text } = useVerifyStatus(isTimedOut ? { status: 'TIMEOUT' } : approval);
  const isBusy = useBusy(`card/approval/${id}`);
  /** The issuer will probably decline the payment because of this limit, even if the user approves it. */
  const limit = useExceededLimit(card, approval, isOpen);
  const { free = 'NaN', coin = limitCoin } = useCardBalance(card).balance ?? {};
  // False while the cost or the balance is unknown.
  const isAboveBalance = Number(approval.cost) > Number(free);
  const canPay = card.status === 'ACTIVE' && !isAboveBalance;
  // The owner of a shared card only approves its payments: another user is paying in the shop.
  const isOwnerOfSharedCard = card.is_owner && kindOf(card).balance === 'shared';
  const availableText = useHiddenAmounts() ? mask : formatAmount(free, coin);

  /** `finalStatus` differs from `decision` if another device was faster, as the first decision counts. */
  const showDecision = (decision: 'PASS' | 'REJECT', finalStatus: ApprovalStatus) => {
    if (finalStatus !== 'PASS') {
      toast($st(outcomeTexts[finalStatus]), 3000);
      return;
    }
    // Another device has approved the payment that this user rejects.
    if (decision === 'REJECT') {
      showApproved();
      return;
    }
    if (limit) {
      toast($st('card_approval_above', { limit }), 6000);
      return;
    }
    // Only sends the user back to the shop if the issuer will accept the payment, and no other user is paying there.
    if (canPay && !isOwnerOfSharedCard) toast($st(outcomeTexts.PASS), 5000);
    else showApproved();
  };

  const decide = (decision: 'PASS' | 'REJECT') => () =>
    void changeCard(
      'decide',
      { issuer: card.issuer, id, status: decision },
      {
        onOutcome: (outcome) => {
          if (outcome.status !== 'accepted') {
            reportOutcome()(outcome);
            return;
          }
          DataReportTool.report('pay_card_verify_commit', { issuer: card.issuer, status: decision });
          onDecided(outcome.reply);
          showDecision(decision, outcome.reply.status ?? 'PENDING');
        },
      },
    );

  return (
    <>
      <PageBackgroundLight />
      <ScrollView contentContainerStyle={style.content}>
        {isOpen ? (
          <CardFace card={card} width={190} />
        ) : (
          <View style={style.status}>
            {Icon && <Icon size={72} strokeWidth={1.25} color={color} />}
            <Text role="status" style={[style.statusText, { color }]}>
              {text}
            </Text>
          </View>
        )}
        <View style={style.payment}>
          <Text style={style.shop}>
            {st(isOpen ? 'card_approval_wants' : 'card_approval_wanted', { shop: merchant_name || '--' })}
          </Text>
          <ShrinkingText role="heading" style={style.amount}>
            {formatAmount(approval.amount, approval.currency)}
          </ShrinkingText>
          {isOpen && <TimeLeft {...countdown} />}
        </View>
        {isOpen && (
          <View style={style.cardStatus}>
            <StatusNotice card={card} />
          </View>
        )}
        <View style={style.rows}>
          <ParamsList
            omitEmpty
            data={[
              { title: st('card_approval_shop'), value: merchant_name || '--' },
              {
                title: st('card_approval_cost'),
                value: approval.cost && formatDebt(approval.cost, limitCoin),
              },
              // The issuer declines payments that cost more than this.
              { title: st('word_available'), value: isOpen ? availableText : undefined },
              { title: st('card_approval_card'), value: `•••• ${approval.card_number || '--'}` },
              { title: st('card_approval_time'), value: timeText(create_at) },
              { title: st('card_approval_until'), value: isOpen ? timeText(approval.expire_at) : undefined },
            ]}
          />
        </View>
        {isOpen && !isComplete && (
          <ErrorText style={style.incomplete}>{st('card_approval_untold')}</ErrorText>
        )}
        {isOpen && (
          <View style={style.notice}>
            <ShieldAlert size={16} color={theme.link} style={style.noticeIcon} />
            <Text style={style.noticeText}>{st('pay_card_visa_verify_operator_tips')}</Text>
          </View>
        )}
      </ScrollView>
      {isOpen && (
        <PageFooter>
          <ButtonRow
            actions={[
              {
                text: st('card_approval_reject'),
                disabled: !isFresh || isBusy,
                onPress: decide('REJECT'),
              },
              {
                text: st('card_approval_approve'),
                disabled: !isFresh || isBusy || !isComplete,
                onPress: decide('PASS'),
              },
            ]}
          />
        </PageFooter>
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  content: { flexGrow: 1, alignItems: 'center', paddingTop: 16, paddingBottom: 24 },
  status: { alignItems: 'center', gap: 12, paddingTop: 16 },
  statusText: { ...font.large, fontWeight: '600', textAlign: 'center' },
  payment: { alignSelf: 'stretch', alignItems: 'center', paddingHorizontal: 16, paddingTop: 24 },
  shop: { ...font.body, textAlign: 'center', color: t.secondary },
  amount: {
    marginTop: 4,
    ...font.hero,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  time: { width: 160, alignItems: 'center', gap: 8, marginTop: 8 },
  timeText: { ...font.label, fontVariant: ['tabular-nums'] },
  timeBar: { alignSelf: 'stretch' },
  cardStatus: { alignSelf: 'stretch', marginTop: 12 },
  rows: {
    alignSelf: 'stretch',
    marginTop: 24,
    marginHorizontal: 16,
    paddingTop: 8,
    borderTopWidth: 1,
    borderColor: t.divider,
  },
  notice: {
    flexDirection: 'row',
    gap: 8,
    marginTop: 12,
    marginHorizontal: 16,
    padding: 12,
    borderRadius: corner.control,
    backgroundColor: t.primaryL1,
  },
  incomplete: { marginTop: 12, marginHorizontal: 16, ...font.label, color: t.colorWarning },
  noticeIcon: { flexShrink: 0, marginTop: 1 },
  noticeText: { flex: 1, ...font.label, color: t.accent },
}));

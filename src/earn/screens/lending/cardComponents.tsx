import CircleCheck from 'lucide-react-native/icons/circle-check';
import Info from 'lucide-react-native/icons/info';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ErrorText } from '@/component/text/ErrorText';
import { loanLockKey } from '@/earn/lending/changeLoan';
import { isNothingDue, isOverdue, operationOf } from '@/earn/lending/loanState';
import type { SLendOrder } from '@/earn/lending/StructuredLendApi';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useLoanTexts } from './loanTexts';
import { startLoanChange } from './startLoanChange';

// Parts of the card of a loan with coins as collateral. Once the loan has ended and the remaining collateral can be collected,
// `SLendCardResultOverlay` replaces the others.

interface Props {
  order: SLendOrder;
}

/** Amount of the loan, and the amount due, or the total cost if nothing is due any more. */
export const SLendCardInfoBar = ({ order }: Props) => {
  const { st, amountText } = useLoanTexts();
  const style = useStyle(styles);
  const columns = [
    [st('structured_lend_borrowed'), order.loan_amount],
    isNothingDue(order)
      ? [
          st(Number(order.penalty) ? 'structured_lend_cost_overdue' : 'structured_lend_interest'),
          // Loans that were repaid in time have no penalty.
          new SafeDecimal(order.interest).plus(order.penalty ?? 0).toFixed(),
        ]
      : [st('structured_lend_due'), order.repay_amount],
  ] as const;
  return (
    <View style={style.bar}>
      {columns.map(([title, amount]) => (
        <View key={title} style={style.half}>
          <Text style={style.caption}>{title}</Text>
          <Text style={style.amount}>{amountText(amount, order.loan_coin, 'up')}</Text>
        </View>
      ))}
    </View>
  );
};

/** Explains the next step of the loan, with a button if the user has to act. */
export const SLendCardTip = ({ order }: Props) => {
  const texts = useLoanTexts();
  const { st, date, nameOf } = texts;
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const isBusy = useBusy(loanLockKey(order.order_id));
  if (isOverdue(order))
    return (
      <View style={style.tip}>
        <ErrorText style={[style.tipText, style.alert]}>
          {st('structured_lend_tip_default', { date: date(order.repay_until), coin: nameOf(order.coin) })}
        </ErrorText>
        <VButton
          type={VButtonType.primary}
          text={st('structured_lend_repay')}
          loading={isBusy}
          onPress={() => startLoanChange(order, 'repay')}
          style={style.button}
          textStyle={style.buttonText}
        />
      </View>
    );
  const text = tipOf(order, texts);
  return text === undefined ? null : (
    <View style={style.tip}>
      <Info size={16} color={secondary} />
      <Text style={style.tipText}>{text}</Text>
    </View>
  );
};

const tipOf = (
  order: SLendOrder,
  { st, date, nameOf }: ReturnType<typeof useLoanTexts>,
): string | undefined => {
  const { end_time, auto_repay } = order;
  // The collateral was liquidated.
  if (order.settle_state === 'CLOSEOUT_PAID') return st('structured_lend_sold', { coin: nameOf(order.coin) });
  // Only running loans can be closed.
  if (operationOf(order) !== 'close') return undefined;
  const due = st(auto_repay ? 'structured_lend_tip_auto' : 'structured_lend_tip_manual', {
    date: date(end_time),
  });
  return `${due} ${st('structured_lend_late', { coin: nameOf(order.coin) })}`;
};

/** Result of a repaid or liquidated loan, with a button to collect the collateral that is left. */
export const SLendCardResultOverlay = ({ order }: Props) => {
  const { st, amountText, nameOf } = useLoanTexts();
  const style = useStyle(styles);
  const { green } = useTheme();
  const isBusy = useBusy(loanLockKey(order.order_id));
  const { settle_state, return_amount, return_coin } = order;
  // An unknown amount can be above 0.
  const hasRemainingCollateral = Number(return_amount) !== 0;
  return (
    <View style={style.result}>
      <CircleCheck size={32} strokeWidth={1.5} color={green} />
      {settle_state === 'CLOSEOUT_PAID' && (
        <Text style={style.resultText}>{st('structured_lend_sold', { coin: nameOf(order.coin) })}</Text>
      )}
      <VButton
        type={VButtonType.primary}
        text={
          hasRemainingCollateral
            ? st('structured_lend_collect', { amount: amountText(return_amount, return_coin) })
            : st('structured_lend_finish')
        }
        loading={isBusy}
        onPress={() => startLoanChange(order, 'collect')}
        style={style.button}
        textStyle={style.buttonText}
      />
    </View>
  );
};

/** Button for early repayment. */
export const SLendCardCloseControl = ({ order }: Props) => {
  const { st, amountText } = useLoanTexts();
  const style = useStyle(styles);
  return (
    <View style={style.operations}>
      <VButton
        text={st('structured_lend_close')}
        // For screen readers, the amount distinguishes this button from those of other loans.
        owner={amountText(order.repay_amount, order.loan_coin, 'up')}
        loading={useBusy(loanLockKey(order.order_id))}
        onPress={() => startLoanChange(order, 'close')}
        style={style.button}
        textStyle={style.buttonText}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: { flexDirection: 'row', gap: 12, padding: 12, borderRadius: corner.control, backgroundColor: t.fill },
  half: { flex: 1, gap: 4 },
  caption: { ...font.label, color: t.secondary },
  amount: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  tip: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  tipText: { flex: 1, ...font.label, color: t.secondary },
  alert: { color: t.error },
  result: {
    alignItems: 'center',
    gap: 12,
    padding: 16,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  resultText: { ...font.body, color: t.accent, textAlign: 'center' },
  operations: { flexDirection: 'row', justifyContent: 'flex-end' },
  button: { minHeight: 40 },
  buttonText: { fontSize: 14 },
}));

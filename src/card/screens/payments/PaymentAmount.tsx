/*
 * Renders the amount of a payment as a single text in one of two forms. If nothing was charged, it
 * is crossed out and has no sign; otherwise the sign from `paymentSignOf` precedes it, and
 * incoming money is green.
 */
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { paymentSignOf } from '@/card/issuers';
import type { CardPayment } from '@/card/paymentTerms';
import { isNotCharged } from './paymentSums';
import { useTranslateAmount as usePaymentAmounts } from './useTranslateAmount';

interface Props {
  payment: CardPayment;
  style: StyleProp<TextStyle>;
}

/** Total of a payment with its sign. Crossed out if no money was moved. */
export const PaymentAmount = ({ payment, style }: Props) => {
  // The caller's `style` comes after the defaults but before the state styles. It can set size and
  // alignment, while green and the crossed-out color win over a color of its own.
  const defaultStyle = useStyle(styles);
  const { displayCryptoAmount } = usePaymentAmounts(payment);
  if (isNotCharged(payment))
    return <Text style={[defaultStyle.amount, style, defaultStyle.crossedOut]}>{displayCryptoAmount}</Text>;
  // The sign "-" is displayed as a typographic minus.
  const sign = paymentSignOf(payment);
  return (
    <Text style={[defaultStyle.amount, style, sign === '+' && defaultStyle.in]}>
      {sign === '-' ? '−' : sign}
      {displayCryptoAmount}
    </Text>
  );
};

const styles = createStyles((t) => ({
  amount: { fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  in: { color: t.green },
  crossedOut: { textDecorationLine: 'line-through', color: t.secondary },
}));

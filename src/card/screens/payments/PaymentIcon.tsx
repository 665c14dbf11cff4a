/*
 * Draws the icon for a payment's kind in a round disc, with all measures taken from `size`: at 56,
 * the radius is 28 and the icon 28 wide. The disc is hidden from screen readers, so text beside it
 * has to describe the payment.
 */
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import { View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { CardPayment } from '@/card/paymentTerms';
import { paymentKinds } from './paymentKinds';

interface Props {
  /**
   * Just the kind is required, so the icon also works without a complete payment.
   */
  payment: Pick<CardPayment, 'kind'>;
  size: number;
}

/** Icon for the kind of a payment. */
export const PaymentIcon = ({ payment: { kind }, size }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  // Payments of unknown kinds look like purchases in shops.
  const Icon = kind ? paymentKinds[kind].icon : ShoppingBag;
  return (
    <View aria-hidden style={[style.disc, { width: size, height: size, borderRadius: size / 2 }]}>
      <Icon size={size / 2} strokeWidth={1.75} color={accent} />
    </View>
  );
};

const styles = createStyles((t) => ({
  disc: { alignItems: 'center', justifyContent: 'center', backgroundColor: t.fill },
}));

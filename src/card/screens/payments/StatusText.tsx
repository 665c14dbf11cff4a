import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CardPayment } from '@/card/paymentTerms';
import { useTranslateStatus as usePaymentStatus } from './useTranslateStatus';

/** Status of a payment. The colour is in a dot beside the text, so that the text is readable on any background. */
export const StatusText = ({ payment }: { payment: CardPayment }) => {
  const style = useStyle(styles);
  const { statusText, statusColor } = usePaymentStatus(payment);
  return (
    <View style={style.line}>
      <View style={[style.dot, { backgroundColor: statusColor }]} />
      <Text style={style.text}>{statusText}</Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  dot: { width: 6, height: 6, borderRadius: 3 },
  text: { ...font.label, color: t.secondary },
}));

import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useTranslateStatus } from '@/card/payments/useTranslateStatus';
import type { CardPayment } from '@/card/terms';

/** How a payment stands. The colour is beside the word, which can be read on any ground. */
export const StatusText = ({ payment }: { payment: CardPayment }) => {
  const style = useStyle(styles);
  const { statusText, statusColor } = useTranslateStatus(payment);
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

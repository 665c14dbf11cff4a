import { StackActions } from '@react-navigation/native';
import { Text, View } from 'react-native';
import { navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useCardPayment } from '../../payments/useCardPayment';
import { useTranslateAmount } from '../../payments/useTranslateAmount';
import { wayBetween } from '../../payments/wayBetween';
import type { CardPayment } from '../../terms';

/** Leads from what came back to what was paid, and the other way round. */
export const RelatedPayment = ({ payment }: { payment: CardPayment }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondarySub } = useTheme();
  const { year_second } = useDateFormatter();
  const { issuer, related_id } = payment;
  const { payment: related } = useCardPayment(issuer, related_id);
  const { displayCryptoAmount } = useTranslateAmount(related);
  const way = wayBetween(payment, related);
  if (!related || !way) return null;
  const isLater = related.kind === 'ADJUSTMENT';
  const open = () =>
    navigationContainerRef.dispatch(
      StackActions.push('PayCardOrderDetail', { issuer, id: related.id, record: related }),
    );
  return (
    <TouchableOpacity role="link" onPress={open} style={style.row}>
      {way === 'back' ? (
        <>
          <Text style={style.title}>{st('visa_transaction_detail_origin_order')}</Text>
          <Text style={style.link}>{st('visa_transaction_detail_origin_order_check')}</Text>
        </>
      ) : (
        <>
          <Text style={style.title}>
            {st(isLater ? 'visa_transaction_payment_history' : 'visa_transaction_detail_refund_record')}
          </Text>
          <View style={style.end}>
            <Text style={style.value}>
              {st(isLater ? 'sLend_order_had_repay_title' : 'card_payment_returned')} {displayCryptoAmount}
            </Text>
            <Text style={style.time}>{year_second(related.create_at)}</Text>
          </View>
        </>
      )}
      <ForwardArrow size={20} color={secondarySub} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 8 },
  title: { flex: 1, minWidth: '25%', fontSize: 14, lineHeight: 20, color: t.accent },
  link: { fontSize: 14, lineHeight: 20, color: t.accent },
  end: { flexShrink: 1, alignItems: 'flex-end' },
  value: {
    fontSize: 14,
    lineHeight: 20,
    textAlign: 'right',
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  time: { fontSize: 12, lineHeight: 16, color: t.secondary, fontVariant: ['tabular-nums'] },
}));

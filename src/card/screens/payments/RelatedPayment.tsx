/*
 * Connects a payment with those that belong to it. `RelatedPayment` loads the record behind
 * `related_id` and lets `paymentRelation` tell the direction: either one link to the original
 * payment, or a row for each correction. Both open the details page through `openPayment`, from
 * which the user can move on in the same way. Without a related record or a relation, nothing is
 * shown.
 */
import { StackActions } from '@react-navigation/native';
import { Text, View } from 'react-native';
import { navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { paymentRelation } from '@/card/paymentRelation';
import type { CardPayment } from '@/card/paymentTerms';
import { payCardApi } from '@/card/requests';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { LinkRow } from '@/component/row/LinkRow';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { useCardPayment } from './useCardPayment';
import { useTranslateAmount as usePaymentAmounts } from './useTranslateAmount';
import { useTranslateStatus as usePaymentStatus } from './useTranslateStatus';

/**
 * Returns a handler, ready for `onPress`. It pushes a page because the details page is already
 * open: navigating to the same route could reuse that page, and the way back to the first payment
 * would be lost. `record` gives the new page something to show while it loads.
 */
const openPayment = (record: CardPayment) => () => {
  const { issuer, id } = record;
  navigationContainerRef.dispatch(StackActions.push('PayCardOrderDetail', { issuer, id, record }));
};

const OriginalPayment = ({ payment }: { payment: CardPayment }) => {
  const st = useStr();
  return (
    <LinkRow
      text={st('visa_transaction_detail_origin_order')}
      value={st('visa_transaction_detail_origin_order_check')}
      onPress={openPayment(payment)}
    />
  );
};

const Correction = ({ payment }: { payment: CardPayment }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondarySub } = useTheme();
  const { year_second } = useDateFormatter();
  const { displayCryptoAmount } = usePaymentAmounts(payment);
  const { statusText } = usePaymentStatus(payment);
  // An adjustment is the later payment of an amount that the balance didn't cover.
  const isLatePayment = payment.kind === 'ADJUSTMENT';
  // Says "returned" just for successful refunds. Late payments, and refunds that are pending or
  // failed, show their ordinary status text.
  const isReturned = payment.status === 'SUCCESS' && !isLatePayment;
  return (
    <TouchableOpacity role="link" onPress={openPayment(payment)} style={style.row}>
      <Text style={style.title}>
        {st(isLatePayment ? 'visa_transaction_payment_history' : 'visa_transaction_detail_refund_record')}
      </Text>
      <View style={style.end}>
        <Text style={style.value}>
          {isReturned ? st('card_payment_returned') : statusText} {displayCryptoAmount}
        </Text>
        <Text style={style.time}>{year_second(payment.create_at)}</Text>
      </View>
      <ForwardArrow size={20} color={secondarySub} />
    </TouchableOpacity>
  );
};

/** Refunds and corrections of a payment. The payment's own record contains only the id of the latest one. */
const Corrections = ({ payment, lastCorrection }: { payment: CardPayment; lastCorrection: CardPayment }) => {
  // Defaults to an empty list, so while there is no answer the last correction is shown alone.
  const { data = [] } = useQuery(payCardApi.getCorrections(payment));
  // Adds the last correction only if the answer lacks it, as a second copy would repeat a row and
  // its key. If the answer has B and A and the last one is B, the list stays as it is; if it has
  // just A, the result is B, A.
  const all = data.some(({ id }) => id === lastCorrection.id) ? data : [lastCorrection, ...data];
  return all.map((correction) => <Correction key={correction.id} payment={correction} />);
};

/** Links a refund to the original payment, and a payment to its refunds. */
export const RelatedPayment = ({ payment }: { payment: CardPayment }) => {
  const { payment: related } = useCardPayment(payment.issuer, payment.related_id);
  const relation = paymentRelation(payment, related);
  // `Corrections` sends its request when it is mounted, so returning here spares that request for
  // payments without a relation.
  if (!related || !relation) return null;
  return relation === 'original' ? (
    <OriginalPayment payment={related} />
  ) : (
    <Corrections payment={payment} lastCorrection={related} />
  );
};

/**
 * `title` keeps at least a quarter of the width and `end` may shrink, so a long amount wraps
 * instead of pushing the title out.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 8 },
  title: { flex: 1, minWidth: '25%', ...font.body, color: t.accent },
  end: { flexShrink: 1, alignItems: 'flex-end' },
  value: {
    ...font.body,
    textAlign: 'right',
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  time: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));

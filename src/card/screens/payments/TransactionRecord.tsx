/*
 * Draws a payment as two lines of text beside its icon, and opens the payment's details on a
 * press. The row keeps no state of its own: it is derived from the two props at each render. The
 * icon, the amount and the status are left to child components, which get the whole payment and
 * work out their own texts and colours.
 */
import Users from 'lucide-react-native/icons/users-round';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CardPayment } from '@/card/paymentTerms';
import type { Card } from '@/card/terms';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TagView } from '@/component/text/TagView';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { PaymentAmount } from './PaymentAmount';
import { PaymentIcon } from './PaymentIcon';
import { StatusText } from './StatusText';

interface Props {
  /** The card used for the payment. */
  card: Card;
  /**
   * Also handed to the details screen as `record`, next to the `issuer` and `id` that identify it.
   */
  payment: CardPayment;
}

/**
 * Doesn't come from the theme, so the icon has the same colour in each theme.
 */
const familyIconColor = '#B98A4E';

/** Row of a payment, which opens its details. */
export const TransactionRecord = ({ card, payment }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { month_minute } = useDateFormatter();
  // `card_number` has only the last digits. `reimb_voucher_file` lists the user's receipts.
  const { id, issuer, merchant_name, create_at, card_number, reimb_voucher_file } = payment;
  // `||` shows "--" for an empty merchant name as well as for a missing one. The card's digits and
  // the receipt tag are left out if there is nothing to show, so the second line may hold only the
  // time and the status.
  return (
    <TouchableOpacity
      role="link"
      onPress={() => navigate('PayCardOrderDetail', { issuer, id, record: payment })}
      style={style.row}
    >
      <PaymentIcon payment={payment} size={40} />
      <View style={style.texts}>
        <View style={style.line}>
          <Text numberOfLines={2} style={style.merchant}>
            {merchant_name || '--'}
          </Text>
          <PaymentAmount payment={payment} style={style.amount} />
        </View>
        <View style={style.line}>
          <View style={style.details}>
            <Text style={style.note}>{month_minute(create_at)}</Text>
            {card.card_type === 'FAMILY' && <Users size={12} color={familyIconColor} />}
            {card_number !== '' && <Text style={style.note}>•• {card_number}</Text>}
            {reimb_voucher_file.length > 0 && <TagView style={style.tag}>{st('card_receipt_tag')}</TagView>}
          </View>
          <StatusText payment={payment} />
        </View>
      </View>
    </TouchableOpacity>
  );
};

/**
 * Only the merchant's name may shrink in the first line, so a long name wraps to its two lines and
 * the amount stays complete. In the second line, the details wrap for the same reason. `minHeight`
 * lets the row grow with them.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 64, paddingHorizontal: 16 },
  texts: { flex: 1, gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  merchant: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  amount: { flexShrink: 0, ...font.body },
  details: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6 },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  tag: { color: t.green },
}));

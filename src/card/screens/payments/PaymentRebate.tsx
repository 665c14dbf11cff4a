/*
 * Shows the cashback of a successful payment in one of two forms. A refund gets a plain row saying
 * that the cashback is returned; other payments get a row that opens the rebate records of the
 * card. Without a positive rebate there is no row at all.
 */
import BadgePercent from 'lucide-react-native/icons/badge-percent';
import { Text, View } from 'react-native';
import { currencyMap2Symbol } from '@/base/currency/currencySigns';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { paymentSignOf } from '@/card/issuers';
import type { CardPayment } from '@/card/paymentTerms';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

/** Cashback of a payment, with a link to all rebates. */
export const PaymentRebate = ({ payment }: { payment: CardPayment }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { green, secondarySub } = useTheme();
  // The check below is written as `!(… > 0)` on purpose of NaN: `Number` gives NaN for an
  // undefined or unreadable rebate, and every comparison with NaN is false. The row is then
  // hidden, whereas a test for `<= 0` would let it through.
  const { card_id, rebate, account_currency } = payment;
  // A reserved payment may still be released, and a refund fail.
  if (!(Number(rebate) > 0) || payment.status !== 'SUCCESS') return null;
  const amount = num(rebate, { precision: 4 });
  // A currency without an entry gets the sign for USD, or none if that is missing too. The sign is
  // used in the linked row; the text for refunds gets the bare amount.
  const sign = currencyMap2Symbol[account_currency] ?? currencyMap2Symbol.USD ?? '';
  // A refund also takes back the cashback.
  if (paymentSignOf(payment) === '+')
    return (
      <View style={style.row}>
        <BadgePercent size={20} color={green} />
        <Text style={style.text}>{st('pay_card_order_detail_cashback_return', { amount })}</Text>
      </View>
    );
  return (
    <TouchableOpacity
      role="link"
      onPress={() => navigate('PayCardRebateRecords', { card_id })}
      style={style.row}
    >
      <BadgePercent size={20} color={green} />
      <Text style={style.text}>{st('pay_card_order_rebate_check', { amount: `${sign}${amount}` })}</Text>
      <ForwardArrow size={20} color={secondarySub} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  text: { flex: 1, ...font.body, color: t.accent },
}));

/*
 * Shows what a benefit costs in credits, with a link to its details and, if `onUseNow` is given, a
 * button. The component keeps no state: the count of redemptions in `benefit` selects the texts
 * and the look of the button, while the parent decides what a press does. One callback therefore
 * serves both redeeming and showing the code.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import type { Equity } from '@/card/benefitTerms';
import { gold } from '@/card/views/gold/gold';
import { GoldButton } from '@/card/views/gold/GoldButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  /** `Equity` is the servers' word for a benefit. Undefined while loading. */
  benefit?: Equity;
  /**
   * Called by the link beside the price, which is there even while `benefit` is undefined.
   */
  onViewDetail: () => void;
  /** Redeems the benefit or shows its code. Undefined hides the button: too few credits, or not loaded yet. */
  onUseNow?: () => void;
  /**
   * Disables the button but leaves it in place, unlike an undefined `onUseNow`.
   */
  isBusy?: boolean;
}

/** Price of a benefit, and whether the user has redeemed it. */
export const RedemptionCard = ({ benefit, onViewDetail, onUseNow, isBusy }: Props) => {
  const st = useStr();
  const num = useNum();
  // While the benefit is loading, the price is NaN, which is rendered as "-", and the count is 0,
  // so the card reads as not redeemed. A real price of 0 isn't NaN and still appears as a number.
  const { need_points = Number.NaN, cur_exchange_times = 0 } = benefit ?? {};
  // Tests a count, not a flag: 1 and 3 both give the texts of a redeemed benefit, and a button
  // without the outline.
  const isRedeemed = cur_exchange_times > 0;
  return (
    <View>
      <Text role="heading" style={styles.title}>
        {st('pay_card_lounge_pp_card_title')}
      </Text>
      <Text style={styles.quiet}>{st('pay_card_lounge_pp_card_subtitle')}</Text>
      <View style={styles.line} />
      <View style={styles.row}>
        <Text style={styles.title}>
          {Number.isNaN(need_points) ? '-' : num(need_points)}
          {st('pay_card_credit_points_unit')}
        </Text>
        <TouchableOpacity role="link" hitSlop={12} onPress={onViewDetail} style={styles.link}>
          <Text style={styles.quiet}>{st('card_view_details')}</Text>
          <ForwardArrow size={14} color={gold.quiet} />
        </TouchableOpacity>
      </View>
      <Text style={styles.quiet}>
        {st(isRedeemed ? 'futures_trial_coupons_redeemed' : 'pay_card_keep_vip_level_get_credits')}
      </Text>
      {onUseNow && (
        <View style={styles.button}>
          <GoldButton
            title={st(isRedeemed ? 'balance_use_title' : 'pay_card_lounge_redeem_button')}
            isOutlined={!isRedeemed}
            isDisabled={isBusy}
            onPress={onUseNow}
          />
        </View>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  title: { ...font.large, fontWeight: '700', color: gold.text },
  quiet: { ...font.label, color: gold.quiet },
  line: { height: 1, marginVertical: 12, backgroundColor: gold.line },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  link: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  button: { marginTop: 16 },
});

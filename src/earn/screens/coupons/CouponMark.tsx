/*
 * Condenses an active coupon into one line of text: its factor, followed by either the rough time
 * left or a note that the bonus is being settled. The time is worked out while rendering, and the
 * choice between the two notes hangs on the text that comes back. A tap hands the unchanged props
 * to `openCouponInUse`, whose parameter type also defines the props here.
 */
import Info from 'lucide-react-native/icons/info';
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { bonusFactorText, couponExpiry, roughTimeLeftText } from '@/earn/coupons/couponTerms';
import { openCouponInUse } from './openCouponInUse';

/** Badge with the factor and the remaining time of an active coupon. A tap shows its details. */
export const CouponMark = (props: Parameters<typeof openCouponInUse>[0]) => {
  const { coupon } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { whiteFont } = useTheme();
  // The fallback is used only if `maturity_time` is null or undefined. The result is text, and the
  // check below compares it with exactly '--', so a different placeholder in `roughTimeLeftText`
  // would make an ended coupon read as running.
  const remaining = roughTimeLeftText(coupon.maturity_time ?? couponExpiry(coupon));
  // After its term, the bonus is still being settled.
  const state =
    remaining === '--' ? st('fsa_bonus_profit_settle_ing') : st('fsa_bonus_profit_ing', { time: remaining });
  return (
    <TouchableOpacity
      role="button"
      hitSlop={{ top: 12, bottom: 4, right: 16 }}
      onPress={() => openCouponInUse(props)}
      style={style.mark}
    >
      <Text style={style.text}>{`${bonusFactorText(coupon, num)} ${state}`}</Text>
      <Info size={12} color={whiteFont} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  mark: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 4,
    borderRadius: corner.tag,
    backgroundColor: t.action,
  },
  text: { ...font.tag, fontWeight: '600', color: t.whiteFont },
}));

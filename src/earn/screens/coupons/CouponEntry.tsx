import { Text, View } from 'react-native';
import TicketPercent from 'lucide-react-native/icons/ticket-percent';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { couponsToUse } from '../../coupons/couponList';
import { isFor } from '../../coupons/couponTerms';
import type { BonusCoupon, EarnProduct, StakingModuleTag } from '../../terms';
import { openCouponChoice, openCouponInUse } from './openers';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
  /** The one in use on it. */
  coupon?: BonusCoupon;
}

/** Leads to the coupon that raises a product's rate, or to those that could. Nothing where there is none. */
export const CouponEntry = ({ tag, product, coupon }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { year_minute: date } = useDateFormatter();
  const { accent, secondary } = useTheme();
  const { data: coupons = [] } = useQuery(couponsToUse(tag));
  const count = coupons.filter((one) => isFor(one, product)).length;
  if (!coupon && !count) return null;
  const subject = { tag, product };
  return (
    <TouchableOpacity
      role="button"
      onPress={() => (coupon ? openCouponInUse({ ...subject, coupon }) : openCouponChoice(subject))}
      style={style.entry}
    >
      <TicketPercent size={20} color={accent} />
      <View style={style.words}>
        <Text style={style.title}>
          {coupon ? st('earn_coupon_at_work') : st('earn_coupon_could', { count })}
        </Text>
        {coupon && (
          <Text style={style.line}>
            {st('earn_coupon_runs_until')} {date(coupon.maturity_time ?? 0)}
          </Text>
        )}
      </View>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  entry: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: 12,
    borderColor: t.divider,
  },
  words: { flex: 1 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  line: { fontSize: 12, lineHeight: 16, color: t.secondary, fontVariant: ['tabular-nums'] },
}));

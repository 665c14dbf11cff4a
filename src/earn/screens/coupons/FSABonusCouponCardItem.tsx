import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { CheckboxIcon } from '@/component/choice/CheckboxIcon';
import type { BonusCoupon, BonusCouponState } from '@/earn/coupons/bonusCoupon';
import { bonusFactorText } from '@/earn/coupons/couponTerms';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** The date that is shown in each state, with its label. */
const dateLines: Record<BonusCouponState, { title: PlainMessageId; time: 'expire_time' | 'maturity_time' }> =
  {
    unused: { title: 'earn_coupon_use_before', time: 'expire_time' },
    using: { title: 'earn_coupon_runs_until', time: 'maturity_time' },
    // The coupon's term is over, but the last bonus isn't paid yet.
    settling: { title: 'earn_coupon_ended', time: 'maturity_time' },
    settled: { title: 'earn_coupon_ended', time: 'maturity_time' },
    expired: { title: 'earn_coupon_expired', time: 'expire_time' },
  };

interface Props {
  coupon: BonusCoupon;
  /** Name of the product that the coupon was applied to. */
  productName?: string;
  /** Set in lists where a coupon can be selected. */
  onPress?: () => void;
  isSelected?: boolean;
  /** Action on a coupon outside of such lists, such as "Use". */
  button?: { title: string; onPress: () => void };
  /** Additional lines, such as a preview of the interest that the coupon would add. */
  children?: ReactNode;
}

/**
 * A bonus coupon. Applied to an earn product, it multiplies the interest rate of the user's investment for some days, such as by
 * 1.2 for 7 days.
 */
export const FSABonusCouponCardItem = ({
  coupon,
  productName,
  isSelected,
  onPress,
  button,
  children,
}: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute: date } = useDateFormatter();
  const { state, effective_days: days } = coupon;
  const dateLine = state === 'unknown' ? undefined : dateLines[state];
  const time = dateLine && coupon[dateLine.time];
  const isOver = state === 'settled' || state === 'expired';
  const content = (
    <>
      <View style={style.factorColumn}>
        <Text style={[style.factor, isOver && style.over]}>{bonusFactorText(coupon, num)}</Text>
        <Text style={style.line}>{st('earn_coupon_rate')}</Text>
      </View>
      <View style={style.words}>
        <Text style={style.title}>{Number.isNaN(days) ? '--' : st('earn_coupon_days', { days })}</Text>
        {productName !== undefined && <Text style={style.line}>{productName}</Text>}
        {dateLine && time !== undefined && (
          <Text style={style.line}>
            {/* Dates stay on one line. */}
            {`${st(dateLine.title)} ${date(time).replaceAll(' ', '\u00A0')}`}
          </Text>
        )}
        {children}
      </View>
      {isSelected !== undefined && <CheckboxIcon isOn={isSelected} style={style.mark} />}
      {button && <VButton text={button.title} onPress={button.onPress} style={style.button} />}
    </>
  );
  return onPress ? (
    <TouchableOpacity
      role="radio"
      aria-checked={isSelected}
      onPress={onPress}
      style={[style.card, isSelected && style.chosen]}
    >
      {content}
    </TouchableOpacity>
  ) : (
    <View style={style.card}>{content}</View>
  );
};

const styles = createStyles((t) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    overflow: 'hidden',
    borderWidth: 1,
    borderRadius: corner.card,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  chosen: { borderColor: t.velkor },
  factorColumn: {
    width: 96,
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'center',
    padding: 8,
    backgroundColor: t.bgSub,
  },
  factor: {
    ...font.title,
    fontWeight: '600',
    color: t.increase,
    fontVariant: ['tabular-nums'],
  },
  over: { color: t.secondary },
  words: { flex: 1, gap: 2, paddingHorizontal: 12, paddingVertical: 16 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  line: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  // Round like a radio button.
  mark: { width: 18, height: 18, marginEnd: 12, borderRadius: 9 },
  button: { minHeight: 40, marginEnd: 12, paddingHorizontal: 16 },
}));

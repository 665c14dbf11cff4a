import Gift from 'lucide-react-native/icons/gift';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';
import { useTimeUpdatedAt } from '@/component/hooks/timing';
import { SettingItem } from '@/component/row/SettingItem';
import { useQuery } from '@/network/query/useQuery';
import { isBonusExpired } from '@/rewards/bonuses/bonuses';
import { type PropCoupon, propCoupon, useCouponTexts } from '@/rewards/bonuses/propTradingCoupon';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/** The user's coupon for prop trading (with the exchange's money), if it was collected and hasn't expired. */
export const useCollectedCoupon = (isActive: boolean): PropCoupon | undefined => {
  const coupon = useQuery({ ...propCoupon, enabled: isActive }).data;
  const expire_time = coupon?.endTime ?? 0;
  const time = useTimeUpdatedAt([expire_time]);
  return coupon?.isCollected && !isBonusExpired({ expire_time }, time) ? coupon : undefined;
};

/** Row of the coupon in the list of bonuses. A tap explains it. */
export const CollectedCoupon = ({ coupon }: { coupon: PropCoupon }) => {
  const st = useStr();
  const num = useNum();
  const { hide } = useAmountFormatters();
  const texts = useCouponTexts(coupon);
  return (
    <SettingItem
      icon={Gift}
      title={st('prop_coupon')}
      // Masked if the user hides balances. The amount of a discount can be a percentage.
      value={coupon.couponType === 'DISCOUNT' ? undefined : hide(num(coupon.amount, { coin: coupon.coin }))}
      onPress={() => showExplanation(texts)}
      noDivider
    />
  );
};

import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton } from '@/component/button/VButton';
import { collectCoupon, type PropCoupon } from '@/home/offers/propTradingCoupon';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { OfferCard } from './OfferCard';

/** A coupon that is there for the taking. */
export const CouponCard = ({ coupon }: { coupon: PropCoupon }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_day: date } = useDateFormatter();
  const isBusy = useBusy('offers/propCoupon');
  const { couponType, planMod, amount, coin, endTime, isCollected } = coupon;
  const offer = {
    title: st(`offer_coupon_${couponType}`, { amount: num(amount, { coin }) }),
    content: st(`offer_coupon_${planMod}`, { date: date(endTime) }),
  };
  return (
    <OfferCard
      offer={offer}
      placement="home_coupon"
      end={
        isCollected ? (
          <Text style={style.have}>{st('offer_coupon_have')}</Text>
        ) : (
          <VButton
            text={st('offer_coupon_collect')}
            loading={isBusy}
            onPress={() => void collectCoupon(coupon)}
            style={style.collect}
          />
        )
      }
    />
  );
};

const styles = createStyles((t) => ({
  have: { ...font.body, color: t.secondary },
  collect: { backgroundColor: t.raised },
}));

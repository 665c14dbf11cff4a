import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton } from '@/component/button/VButton';
import { collectCoupon, type PropCoupon, useCouponTexts } from '@/rewards/bonuses/propTradingCoupon';
import { OfferCard } from './OfferCard';

/** Offers a coupon for trading with the exchange's money. */
export const CouponCard = ({ coupon }: { coupon: PropCoupon }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Lock key of `collectCoupon`.
  const isBusy = useBusy('offers/propCoupon');
  return (
    <OfferCard
      offer={useCouponTexts(coupon)}
      placement="home_coupon"
      end={
        coupon.isCollected ? (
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

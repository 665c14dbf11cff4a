/*
 * Draws one coupon as an offer card whose end depends on how far the user has got. An uncollected
 * coupon has a button that collects it and shows a loading state while the lock is held. A
 * collected one has a trade button as soon as the kind of prop trading is known, and until then
 * just a text. The trade button passes that kind to the form as its source of funds.
 */
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton } from '@/component/button/VButton';
import { pairForSource } from '@/futures/open/investmentSource';
import { usePropTradingType } from '@/futures/open/useInvestmentSource';
import type { MultiRichOrderType } from '@/futures/propTrading/multiRich';
import { collectCoupon, type PropCoupon, useCouponTexts } from '@/rewards/bonuses/propTradingCoupon';
import { OfferCard } from './OfferCard';

const openPropTrading = async (kind: MultiRichOrderType) => {
  // Imported on the tap, so drawing the card doesn't load the order form's code.
  const { openWithSource } = await import('@/futures/open/oneClick/openWithSource');
  // The form loads the remaining funds (`left`) itself.
  const source = { type: 'propTrading', kind, left: '' } as const;
  // The pair is derived from the same source that is opened, so the two can't disagree.
  await openWithSource(source, pairForSource(source));
};

/** Offers a coupon for trading with the exchange's money. Once collected, it leads to the form that uses this money. */
export const CouponCard = ({ coupon }: { coupon: PropCoupon }) => {
  const st = useStr();
  const style = useStyle(styles);
  const texts = useCouponTexts(coupon);
  // Lock key of `collectCoupon`.
  const isBusy = useBusy('offers/propCoupon');
  // Called before the early return below, because hooks must run in the same order on each render.
  const propTradingKind = usePropTradingType(coupon.isCollected);
  if (coupon.isCollected && propTradingKind)
    return (
      <OfferCard
        offer={{ ...texts, content: st('offer_coupon_where') }}
        placement="home_coupon"
        end={
          <VButton
            text={st('offer_coupon_trade')}
            onPress={() => void openPropTrading(propTradingKind)}
            style={style.button}
          />
        }
      />
    );
  return (
    <OfferCard
      offer={texts}
      placement="home_coupon"
      end={
        coupon.isCollected ? (
          <Text style={style.have}>{st('offer_coupon_have')}</Text>
        ) : (
          <VButton
            text={st('offer_coupon_collect')}
            loading={isBusy}
            onPress={() => void collectCoupon(coupon)}
            style={style.button}
          />
        )
      }
    />
  );
};

const styles = createStyles((t) => ({
  have: { ...font.body, color: t.secondary },
  button: { backgroundColor: t.raised },
}));

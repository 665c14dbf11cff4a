import TicketPercent from 'lucide-react-native/icons/ticket-percent';
import { useAccountInfo } from '@/account/state/accountHooks';
import { isVip } from '@/account/vip/levels';
import { useStr } from '@/base/texts/translate';
import { FramedLink } from '@/component/row/FramedLink';
import { LinkRow } from '@/component/row/LinkRow';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import { canEarnWith } from '@/earn/coupons/canEarnWith';
import { activeCoupons, unusedCoupons } from '@/earn/coupons/couponList';
import { raisableProducts } from '@/earn/coupons/couponTerms';
import { earnHoldings, earnQuotas } from '@/earn/products/productQueries';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { openCouponInUse } from './openCouponInUse';
import { openCouponChoice } from './openers';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
  /** The active coupon of the product. */
  coupon?: BonusCoupon;
  /** Leaves out the frame, as the surrounding card has one. */
  isInCard?: boolean;
}

/** Link to the active coupon of a product, or else to the coupons that can be applied to it. Empty if there are none. */
export const CouponEntry = ({ tag, product, coupon, isInCard = false }: Props) => {
  const st = useStr();
  const { year_minute: date } = useDateFormatter();
  const { data: coupons = [] } = useQuery(unusedCoupons(tag));
  const { data: couponsByProduct } = useQuery(activeCoupons(tag));
  const { data: holdings } = useQuery(earnHoldings(tag));
  const { data: quotas } = useQuery(earnQuotas(tag));
  const account = useAccountInfo();
  const count = coupons.filter(
    (unusedCoupon) => raisableProducts(unusedCoupon, product, couponsByProduct).length > 0,
  ).length;
  // While holdings or quotas are unknown, the user may be able to invest.
  const canEarn =
    !holdings || !quotas || canEarnWith(tag, product, { holdings, quotas, isVip: isVip(account) });
  const hasUsableCoupons = count > 0 && canEarn;
  if (!coupon && !hasUsableCoupons) return null;
  const subject = { tag, product };
  const title = coupon ? st('earn_coupon') : st('earn_coupon_could', { count });
  const open = () => (coupon ? openCouponInUse({ ...subject, coupon }) : openCouponChoice(subject));
  if (isInCard) return <LinkRow role="button" text={title} onPress={open} />;
  return (
    <FramedLink
      icon={TicketPercent}
      title={title}
      text={coupon && `${st('earn_coupon_runs_until')} ${date(coupon.maturity_time ?? Number.NaN)}`}
      onPress={open}
    />
  );
};

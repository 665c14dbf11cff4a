import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import { couponExpiry, exactTimeLeftText } from '@/earn/coupons/couponTerms';
import { earnKinds } from '@/earn/products/earnKinds';
import { applyFsaBonusCoupon, getFsaBonusCouponDetail } from '@/earn/requests/coupons';
import { StakingModuleTag } from '@/earn/terms';
import { report } from '@/network/report/analytics';
import { changeEarn } from './changeEarn';
import { reportEarnOutcome } from './reportEarnOutcome';

/** Applies the coupon with the id `txid` to a product. */
const sendCoupon = (
  send: ChangeTools['send'],
  txid: string,
  productId: string,
  tag: StakingModuleTag,
): Promise<BonusCoupon | undefined> =>
  send(
    (requestId) =>
      applyFsaBonusCoupon(txid, requestId, productId, tag).pipe(
        map((coupons) => coupons.find((coupon) => coupon.txid === txid)),
      ),
    // After a lost response, the coupon's record shows whether it was applied.
    () =>
      getFsaBonusCouponDetail(txid, tag).pipe(
        map((coupon) => (coupon.product_id === productId && coupon.use_time ? coupon : undefined)),
      ),
  );

/**
 * Shows for how long the coupon raises the interest, or "--" if the response lacks that. Error texts are the same as for a rejected
 * investment.
 */
const reportAppliedCoupon = (outcome: ChangeOutcome<BonusCoupon | undefined>) => {
  const expiry = outcome.status === 'accepted' && outcome.reply ? couponExpiry(outcome.reply) : undefined;
  reportEarnOutcome(
    'Invest',
    $st('fsa_bonus_coupon_use_successful_hint', { time: exactTimeLeftText(expiry, $st) }),
  )(outcome);
};

interface Application {
  coupon: Pick<BonusCoupon, 'txid'>;
  productId: string;
  /** Kind of the product. Default: arbitrage, as all parts of a portfolio are arbitrage products. */
  tag?: StakingModuleTag;
  onOutcome?: (outcome: ChangeOutcome<BonusCoupon | undefined>) => void;
}

/** Uses a bonus coupon, which raises the interest rate of a product for some days. */
export const applyCoupon = ({
  coupon: { txid },
  productId,
  tag = StakingModuleTag.fsArbitrageV2,
  onOutcome = reportAppliedCoupon,
}: Application) =>
  changeEarn({
    productId,
    kind: 'earn.coupon',
    choice: { txid, tag },
    precondition: noPrecondition('a coupon never changes, and is used once'),
    steps: (choice, { send }) => {
      const event = earnKinds[choice.tag].events?.coupon;
      if (event) report(event);
      return sendCoupon(send, choice.txid, productId, choice.tag);
    },
    onOutcome,
  });

import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import type { BonusCouponState } from '@/earn/coupons/bonusCoupon';
import { CouponTabs } from './CouponTabs';

const states: readonly BonusCouponState[] = ['settled', 'expired'];

/** The user's used and expired coupons, which raise the interest of earn products: of all kinds, not only arbitrage (FSA). */
export default function FSABonusCouponHistoryPage() {
  const st = useStr();
  return (
    <SignedInPage title={st('earn_coupons_past')}>
      <CouponTabs states={states} emptyState={st('earn_coupons_past_none')} />
    </SignedInPage>
  );
}

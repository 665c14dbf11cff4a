import History from 'lucide-react-native/icons/history';
import { useIsLogin } from '@/account/state/accountHooks';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { BonusCoupon, BonusCouponState } from '@/earn/coupons/bonusCoupon';
import { pageOf } from '@/earn/products/earnTabPages';
import type { StakingModuleTag } from '@/earn/terms';
import { CouponTabs } from './CouponTabs';
import { openCouponTarget } from './openers';

const states: readonly BonusCouponState[] = ['unused', 'using', 'settling'];

/** Opens the page of the earn tab that lists the products of this kind. */
const showProducts = (tag: StakingModuleTag) => {
  navigate('main', { screen: 'ARBITRAGE', params: { screen: pageOf(tag) } });
};

/** Lets the user select the product for a coupon. After the coupon was applied, shows the products of its kind. */
const selectProductFor = (coupon: BonusCoupon, tag: StakingModuleTag) =>
  openCouponTarget({ coupon, tag, onUsed: () => showProducts(tag) });

/** The user's unused and active coupons. */
export default function FSABonusCouponCenterPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const isSignedIn = useIsLogin();
  return (
    <SignedInPage
      title={st('earn_coupons')}
      right={
        isSignedIn && (
          <TouchableOpacity
            aria-label={st('earn_coupons_past')}
            onPress={() => navigate('FSABonusCouponHistoryPage')}
            style={style.past}
          >
            <History size={20} color={accent} />
          </TouchableOpacity>
        )
      }
    >
      <CouponTabs
        states={states}
        emptyState={st('earn_coupons_none')}
        showProducts={showProducts}
        onUse={selectProductFor}
      />
    </SignedInPage>
  );
}

const styles = createStyles(() => ({
  past: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));

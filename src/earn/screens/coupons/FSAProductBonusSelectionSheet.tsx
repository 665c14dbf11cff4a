/*
 * Offers the unused coupons that fit one product and applies the selected one. The default export
 * loads the coupons and filters them, `CouponSelection` keeps the choice and sends the request,
 * and each card contains a preview of the bonus, which reads holdings and active coupons through
 * its own queries. The list therefore appears without waiting for the previews. For a portfolio,
 * the choice is passed on to a further sheet instead of being applied here.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import { activeCoupons, unusedCoupons } from '@/earn/coupons/couponList';
import { bonusOf, isCouponValidFor, raisableProducts } from '@/earn/coupons/couponTerms';
import { earnLockKey } from '@/earn/money/changeEarn';
import { applyCoupon } from '@/earn/money/coupon';
import { isFsaCompositeProduct } from '@/earn/products/attributes';
import { earnKinds } from '@/earn/products/earnKinds';
import { holdingOf } from '@/earn/products/holdingOf';
import { earnHoldings } from '@/earn/products/productQueries';
import { earnsNothing } from '@/earn/products/yearlyRates';
import { openCouponPart } from '@/earn/screens/composite/openers';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { FSABonusCouponCardItem } from './FSABonusCouponCardItem';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
  onDone: () => void;
}

/** Expected bonus of a coupon: the interest that it adds to the user's current investment. */
const FSAProductBonusCouponCardProfitInfo = ({
  coupon,
  tag,
  product,
}: Omit<Props, 'onDone'> & { coupon: BonusCoupon }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { data: holdings } = useQuery(earnHoldings(tag));
  const { data: couponsByProduct } = useQuery(activeCoupons(tag));
  // The coin of `product` labels both amounts, even if the bonus was calculated for one of its
  // parts.
  const coin = SymbolDataProvider.getCoinDisplay(product.coin);
  // A coupon raises the rate of one product. If `product` is a portfolio, that is one of its parts, which the user selects in the
  // next step.
  const candidates = raisableProducts(coupon, product, couponsByProduct).filter(
    (candidate) => !earnsNothing(candidate),
  );
  // Takes the maximum and not the sum, as the coupon will raise only one candidate. With 1000
  // invested at 3.65%, a coupon that adds 10% to the rate for 3 days brings 1000 × 0.0365 × 0.1 ×
  // 3 / 365 = 0.03; if another part would bring 0.01, 0.03 is shown. The leading 0 is the result
  // when there are no candidates. Until the holdings are known, this is undefined.
  const highestBonus =
    holdings &&
    SafeDecimal.max(
      0,
      ...candidates.map((candidate) =>
        bonusOf(coupon, orNaN(earnKinds[tag].yearlyRate(candidate)), holdingOf(candidate, holdings).amount),
      ),
    );
  // Both lines are optional. The bonus is left out while it is unknown and also when it is 0, such
  // as for a user who hasn't invested yet.
  return (
    <>
      {coupon.max_amount !== undefined && (
        // Maximum investment that the coupon raises, not the maximum bonus.
        <Text style={style.line}>
          {st('earn_coupon_most', { amount: num(coupon.max_amount, { precision: 8, coin }) })}
        </Text>
      )}
      {highestBonus?.greaterThan(0) && (
        <Text style={style.bonus}>
          {st('earn_coupon_brings', { amount: num(highestBonus, { precision: 8, coin }) })}
        </Text>
      )}
    </>
  );
};

const CouponSelection = ({ tag, product, coupons, onDone }: Props & { coupons: readonly BonusCoupon[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { product_id: productId } = product;
  // The first coupon is preselected on mount, which happens only once the coupons are loaded. With
  // an empty list this is undefined, so the sheet has no button and shows the empty state. The
  // cards compare `txid` instead of the object, so the mark survives a reload that creates new
  // objects.
  const [selectedCoupon, selectCoupon] = useState(coupons[0]);
  // The lock belongs to the product, not to the coupon, so selecting another coupon doesn't end
  // the loading state.
  const isBusy = useBusy(earnLockKey(productId));
  const apply = async (coupon: BonusCoupon) => {
    // A portfolio: the next sheet asks for the part that gets the coupon, and applies it.
    if (isFsaCompositeProduct(product)) {
      // Closes this sheet first, then opens the one for the parts, so the two don't stack.
      onDone();
      return openCouponPart({ coupon, productId });
    }
    const outcome = await applyCoupon({ coupon, tag, productId });
    // Also closes if the response was lost, as the coupon may be in use by then. After a definite
    // failure the sheet stays open with the selection intact.
    if (mayHaveSucceeded(outcome)) onDone();
  };
  return (
    <SheetFrame
      title={st('earn_coupon_choose')}
      onClose={onDone}
      actions={
        selectedCoupon
          ? [{ text: st('earn_coupon_use_this'), loading: isBusy, onPress: () => void apply(selectedCoupon) }]
          : []
      }
    >
      <View role="radiogroup" style={style.list}>
        {coupons.map((coupon) => (
          <FSABonusCouponCardItem
            key={coupon.txid}
            coupon={coupon}
            isSelected={coupon.txid === selectedCoupon?.txid}
            onPress={() => selectCoupon(coupon)}
          >
            <FSAProductBonusCouponCardProfitInfo coupon={coupon} tag={tag} product={product} />
          </FSABonusCouponCardItem>
        ))}
      </View>
      {!coupons.length && (
        <EmptyComponent drawing="coupon" text={st('earn_coupon_none_here')} style={style.none} />
      )}
    </SheetFrame>
  );
};

/**
 * Applies one of the user's coupons to an earn product. A coupon raises the interest rate for some days. `FSA` in names stands for
 * futures-spot arbitrage, but this sheet is for other kinds of products, too.
 */
export default function FSAProductBonusSelectionSheet(props: Props) {
  const st = useStr();
  const couponsQuery = useQuery(unusedCoupons(props.tag));
  const { data } = couponsQuery;
  // Loaded coupons of which none fits give an empty array, which leads to the empty state of
  // `CouponSelection`. Loading and errors are handled only in the other branch, so a failed
  // request never looks like an empty list.
  return data ? (
    <CouponSelection {...props} coupons={data.filter((coupon) => isCouponValidFor(coupon, props.product))} />
  ) : (
    <SheetFrame title={st('earn_coupon_choose')} onClose={props.onDone}>
      <PageLoadingOrError query={couponsQuery} />
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  list: { gap: 12 },
  none: { paddingVertical: 32 },
  line: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  bonus: {
    ...font.label,
    fontWeight: '600',
    color: t.increase,
    fontVariant: ['tabular-nums'],
  },
}));

/*
 * Finds the products that a given coupon fits, lets the user pick one and applies the coupon to
 * it. The default export waits for products, holdings, quotas and active coupons, builds a sorted
 * list of targets from them and passes it to `ProductSelection`. That component keeps the choice
 * and sends the request. For a portfolio it sends nothing itself but hands over to a further
 * sheet, where a part is selected.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { isVip } from '@/account/vip/levels';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import { canEarnWith } from '@/earn/coupons/canEarnWith';
import { activeCoupons } from '@/earn/coupons/couponList';
import { isCouponValidFor } from '@/earn/coupons/couponTerms';
import { useUserRate } from '@/earn/coupons/useUserRate';
import { earnLockKey } from '@/earn/money/changeEarn';
import { applyCoupon } from '@/earn/money/coupon';
import { isFsaCompositeProduct } from '@/earn/products/attributes';
import { holdingOf } from '@/earn/products/holdingOf';
import { earnHoldings, earnProducts, earnQuotas } from '@/earn/products/productQueries';
import { openCouponPart } from '@/earn/screens/composite/openers';
import { PartRow } from '@/earn/screens/composite/PartRow';
import { useCoinFormatters } from '@/earn/screens/composite/useCoinFormatters';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

interface Props {
  coupon: BonusCoupon;
  tag: StakingModuleTag;
  /** Called after the coupon has been applied. `onDone` only closes the sheet. */
  onUsed?: () => void;
  onDone: () => void;
}

/**
 * A row of the selection, derived anew from the queries on each render of the sheet. Targets that
 * aren't available stay in the list, disabled and with a note that tells why.
 */
interface Target {
  product: EarnProduct;
  investedAmount: SafeDecimal;
  /** Whether no other coupon is active on it. */
  isAvailable: boolean;
  /** The user's current rate. */
  rate?: SafeDecimal;
}

const ProductSelection = ({
  coupon,
  tag,
  targets,
  onUsed,
  onDone,
}: Props & { targets: readonly Target[] }) => {
  // The formatters add no coin, as each product can have another one.
  const { st, percent, userAmount } = useCoinFormatters('');
  // The initializer runs only on mount, when the targets are already complete and sorted, so the
  // first available one is preselected. Later changes of the targets don't move the selection. If
  // no target is available, this stays undefined, and the sheet gets another title and a single
  // button that closes it.
  const [selectedProduct, selectProduct] = useState(
    () => targets.find(({ isAvailable }) => isAvailable)?.product,
  );
  // Hooks must run on every render, so this one is called even without a selected product. The key
  // follows the selection, so the button shows the state of the product that is selected now.
  const isBusy = useBusy(earnLockKey(selectedProduct?.product_id ?? ''));
  const apply = async (product: EarnProduct) => {
    // This sheet closes before the next one opens. `onUsed` is passed on, because the coupon isn't
    // applied yet at this point.
    if (isFsaCompositeProduct(product)) {
      onDone();
      return openCouponPart({ coupon, productId: product.product_id, onUsed });
    }
    const outcome = await applyCoupon({ coupon, tag, productId: product.product_id });
    // After a lost response, the sheet closes, too, as the coupon may have been applied.
    if (mayHaveSucceeded(outcome)) onDone();
    // Stricter than the check above: after a lost response the sheet closes, but `onUsed` doesn't
    // run, as it is promised only for an applied coupon. It comes after `onDone`, so that the
    // sheet is already told to close when the caller navigates. After a definite failure neither
    // runs, and the user can try again.
    if (outcome.status === 'accepted') onUsed?.();
  };
  const rateOf = useUserRate(tag);
  return (
    <SheetFrame
      title={st(selectedProduct ? 'sr_multi_choose_pick_coins' : 'fm_no_appliable_product')}
      actions={
        selectedProduct
          ? [
              { text: st('trade_cancel'), onPress: onDone },
              { text: st('trade_enter'), loading: isBusy, onPress: () => void apply(selectedProduct) },
            ]
          : [{ text: st('got_it_title'), onPress: onDone }]
      }
    >
      {targets.length > 0 && (
        <View style={styles.list}>
          {targets.map(({ product, investedAmount, isAvailable, rate }) => {
            // In a portfolio, a coupon raises the rate of one part, which the user selects in the next step.
            const isRateRaised = isAvailable && !isFsaCompositeProduct(product);
            // The map holds just this coupon, which gives the rate as if it were already active on
            // the product. In the other rows the current rate is shown, without a second line to
            // compare it with.
            const newRate = isRateRaised
              ? rateOf(product, new Map([[product.product_id, coupon]]), investedAmount)
              : rate;
            return (
              <PartRow
                key={product.product_id}
                product={product}
                note={isAvailable ? undefined : st('fsa_product_already_using_coupon_hint')}
                middle={{
                  value: percent(newRate),
                  isPositive: isRateRaised && newRate?.greaterThan(0),
                  secondLine: isRateRaised ? st('earn_coupon_now', { rate: percent(rate) }) : undefined,
                }}
                end={{
                  value: userAmount(investedAmount),
                  secondLine: SymbolDataProvider.getCoinDisplay(product.coin),
                }}
                isSingleChoice
                isSelected={product.product_id === selectedProduct?.product_id}
                disabled={!isAvailable}
                onPress={() => selectProduct(product)}
              />
            );
          })}
        </View>
      )}
    </SheetFrame>
  );
};

/** Selects the product that a coupon is applied to. Products with the user's money come first, then the highest rates. */
export default function FMBonusCouponSelectionSheet(props: Props) {
  const { coupon, tag } = props;
  const products = useQuery(earnProducts(tag));
  const holdings = useQuery(earnHoldings(tag));
  const quotas = useQuery(earnQuotas(tag));
  const activeCouponsQuery = useQuery(activeCoupons(tag));
  const account = useAccountInfo();
  const rateOf = useUserRate(tag);
  const st = useStr();
  const requiredQueries = [products, holdings, quotas, activeCouponsQuery];
  // Tests the data and not the loading state, so the code below can rely on all four results.
  // Until then, one frame covers both loading and errors, and a retry repeats only the queries
  // that failed.
  if (!products.data || !holdings.data || !quotas.data || !activeCouponsQuery.data)
    return (
      <SheetFrame title={st('sr_multi_choose_pick_coins')} onClose={props.onDone}>
        <PageLoadingOrError
          isLoading={requiredQueries.some(({ isLoading }) => isLoading)}
          error={requiredQueries.find(({ error }) => error)?.error}
          onRetry={() => requiredQueries.forEach((query) => query.error && void query.refetch())}
        />
      </SheetFrame>
    );
  const userData = { holdings: holdings.data, quotas: quotas.data, isVip: isVip(account) };
  // Products with another active coupon pass the filter and are only marked as unavailable. The
  // sort looks at whether money is invested, not how much, and then at the rate, with a missing
  // rate as 0. For example, 5 invested at 3%, 100 invested at 8% and nothing invested at 12% end
  // up in the order 8%, 3%, 12%.
  const targets: Target[] = products.data
    .filter((product) => isCouponValidFor(coupon, product) && canEarnWith(tag, product, userData))
    .map((product) => {
      // Wrapped as a decimal because the rate calculation, the sort and the row all take it in
      // this form.
      const investedAmount = new SafeDecimal(holdingOf(product, holdings.data).amount);
      return {
        product,
        investedAmount,
        isAvailable: !activeCouponsQuery.data.has(product.product_id),
        rate: rateOf(product, activeCouponsQuery.data, investedAmount),
      };
    })
    .toSorted(
      (a, b) =>
        Number(b.investedAmount.greaterThan(0)) - Number(a.investedAmount.greaterThan(0)) ||
        Number(b.rate ?? 0) - Number(a.rate ?? 0),
    );
  return <ProductSelection {...props} targets={targets} />;
}

const styles = StyleSheet.create({ list: { gap: 8 } });

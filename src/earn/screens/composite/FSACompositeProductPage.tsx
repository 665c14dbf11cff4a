import { StackActions } from '@react-navigation/native';
import { Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate, navigationContainerRef } from '@/base/route/navigation';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton } from '@/component/button/VButton';
import { composition, withComposition } from '@/earn/composite/compositeQueries';
import { type PortfolioPart, hasInvestment, investedInPart, withUserWeights } from '@/earn/composite/parts';
import { SortKey } from '@/earn/composite/sortParts';
import { useParts } from '@/earn/composite/useParts';
import { earnLockKey } from '@/earn/money/changeEarn';
import { isProductAutoRebalancing } from '@/earn/products/attributes';
import { CouponMark } from '@/earn/screens/coupons/CouponMark';
import type { ProductProps } from '@/earn/screens/product/ProductPageConfig';
import { percentText } from '@/earn/views/percentText';
import { SortMethod } from '@/market/selection/sorting';
import { useQuery } from '@/network/query/useQuery';
import { PartColumns, useSortedParts } from './PartColumns';
import { PartRow } from './PartRow';
import { useCoinFormatters } from './useCoinFormatters';

/** Pushes a new page, as the current one has the same name. */
const openPart = (productId: string) =>
  navigationContainerRef.dispatch(StackActions.push('FSArbitrageV2Deposit', { productId }));

/** A figure of each part, with its column title. */
interface Figure {
  title: string;
  /** Column to sort by after a tap on the title. */
  key: SortKey;
  textOf: (part: PortfolioPart) => string;
}

const bestFunding = { key: SortKey.fundingRate, method: SortMethod.desc };

/** Groups parts by whether the user has invested in them. One group if there are no investments, or if they are unknown. */
const sectionsOf = (parts: readonly PortfolioPart[]) => {
  const isKnown = parts.every((part) => part.userProduct.holding && !investedInPart(part).isNaN());
  if (!isKnown || !parts.some(hasInvestment)) return [{ title: undefined, rows: parts }];
  const ownSection = { title: 'fsa_purchased_product', rows: parts.filter(hasInvestment) } as const;
  const otherSection = {
    title: 'fsa_other_token',
    rows: parts.filter((part) => !hasInvestment(part)),
  } as const;
  return [ownSection, otherSection].filter(({ rows }) => rows.length);
};

/**
 * A portfolio is an earn product that spreads the investment over several others, its parts. This list shows them on the page of
 * the portfolio. Parts with the user's money come first.
 */
export const FSACompositeProductPage = ({ tag, product }: ProductProps) => {
  const style = useStyle(styles);
  const { st, num, coin, userAmount, rates, percent } = useCoinFormatters(product.coin);
  const { product_id: productId } = product;
  const isBusy = useBusy(earnLockKey(productId));
  const isSignedIn = useIsLogin();
  // Portfolios that the exchange rebalances show the weight of each part, others the user's investment and a button to change it.
  const isRebalanced = isProductAutoRebalancing(product.attributes);
  const { data: compositions } = useQuery({ ...composition(productId), enabled: isRebalanced });
  const { composite_products: productParts = [] } = product;
  // Current weights and funding rates, if the portfolio is rebalanced.
  const { parts } = useParts({ ...product, composite_products: withComposition(productParts, compositions) });
  // If the user has invested, shows how their own money is spread. It can differ from the portfolio's weights until the next
  // rebalancing.
  const displayedParts = isRebalanced ? withUserWeights(parts) : parts;
  const { sorted, columns } = useSortedParts(displayedParts, bestFunding);
  const fundingRate: Figure = {
    title: st('current_funding_fee_rate'),
    key: SortKey.fundingRate,
    textOf: ({ product: { product_funding_rate } }) => percentText(product_funding_rate?.latest_rate, num, 4),
  };
  /** Shown above the funding rate in the last column. */
  const upperFigure = (): Figure | undefined => {
    if (isRebalanced)
      return {
        title: st('earn_part_share'),
        key: SortKey.weight,
        textOf: ({ product: { weight } }) => percent(weight),
      };
    if (isSignedIn)
      return {
        title: st('fsa_purchased_product'),
        key: SortKey.investment,
        textOf: ({ userProduct }) => userAmount(userProduct.holding?.amount),
      };
    return undefined;
  };
  const upper = upperFigure();
  const lastColumnOf = (part: PortfolioPart) => {
    const rate = fundingRate.textOf(part);
    return upper ? { value: upper.textOf(part), secondLine: rate } : { value: rate };
  };
  return (
    <View>
      <PartColumns {...columns} last={upper ? [upper, fundingRate] : [fundingRate]} />
      {sectionsOf(sorted).map(({ title, rows }) => (
        <View key={title ?? ''} style={style.section}>
          {title && (
            <Text role="heading" style={style.title}>
              {st(title)}
            </Text>
          )}
          {rows.map((part) => (
            <PartRow
              key={part.product.product_id}
              product={part.product}
              // Rebalanced portfolios show the investment here, as their last column contains the weight.
              note={
                isRebalanced && hasInvestment(part)
                  ? `${userAmount(investedInPart(part))} ${coin}`
                  : undefined
              }
              badge={part.coupon && <CouponMark tag={tag} product={part.product} coupon={part.coupon} />}
              middle={rates(part)}
              end={lastColumnOf(part)}
              onPress={() => openPart(part.product.product_id)}
            />
          ))}
        </View>
      ))}
      {!isRebalanced && parts.some(hasInvestment) && (
        <VButton
          text={st('fsa_composite_change')}
          disabled={isBusy}
          onPress={() => navigate('FSACompositeProductRedeemSelectPage', { productId, pageType: 'change' })}
        />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  section: { gap: 8, paddingBottom: 16 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
}));

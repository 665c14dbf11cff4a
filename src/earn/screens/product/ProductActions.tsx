import { StackActions } from '@react-navigation/native';
import { navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageFooter } from '@/component/page/PageFooter';
import { isProductAutoRebalancing } from '@/earn/products/attributes';
import { isSoldOut } from '@/earn/products/earnKinds';
import { earnProducts } from '@/earn/products/productQueries';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import { ProductButtons } from './ProductButtons';
import type { ProductProps } from './ProductPageConfig';

/** The portfolio that a product belongs to, if the exchange moves its money between the parts. `isKnown`: false while loading. */
const useRebalancedPortfolio = (tag: StakingModuleTag, { product_id, ...product }: EarnProduct) => {
  const isPart = product.parent_composite_group_id !== undefined;
  const { data, isLoading } = useQuery({ ...earnProducts(tag), enabled: isPart });
  const portfolio = data?.find(
    ({ attributes, composite_products: parts = [] }) =>
      isProductAutoRebalancing(attributes) && parts.some((part) => part.product_id === product_id),
  );
  return { portfolio: isPart ? portfolio : undefined, isKnown: !isPart || !isLoading };
};

/**
 * Footer with the buttons for investing and redeeming. Money in one part of a rebalanced portfolio would soon be spread over the
 * others, so their pages lead to the portfolio instead.
 */
export const ProductActions = ({ tag, product, userProduct }: ProductProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { portfolio, isKnown } = useRebalancedPortfolio(tag, product);
  if (!isKnown) return null;
  return (
    <PageFooter style={style.footer}>
      {portfolio ? (
        <VButton
          type={VButtonType.primary}
          text={st('earn_part_of', { portfolio: portfolio.product_name })}
          // Pushes a new page, as the current one has the same name.
          onPress={() =>
            navigationContainerRef.dispatch(
              StackActions.push('FSArbitrageV2Deposit', { productId: portfolio.product_id }),
            )
          }
          style={style.button}
        />
      ) : (
        <ProductButtons
          tag={tag}
          product={product}
          holding={userProduct.holding}
          isSoldOut={isSoldOut(product, userProduct.quota)}
        />
      )}
    </PageFooter>
  );
};

const styles = createStyles(() => ({ footer: { flexDirection: 'row', gap: 12 }, button: { flex: 1 } }));

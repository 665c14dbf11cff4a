import { useCallback } from 'react';
import { useAccountInfoInitialized } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { FullScreenLoading } from '@/component/view/LoadingView';
import { isFsaVipProduct, isProductNewUser } from '../../products/attributes';
import { type EarnProduct, StakingModuleTag } from '../../terms';
import { FSAProductCard } from '../arbitrage/FSAProductCard';
import { ProductList } from './ProductList';

/** Products for some only: those who are new, or of a certain standing. */
const isExclusive = (product: EarnProduct) =>
  isProductNewUser(product.attributes) || isFsaVipProduct(product);

/** Products that live on the difference between a coin and its future. Guests see them, too. */
export const FSArbitrageV2 = () => {
  const st = useStr();
  const isInitialized = useAccountInfoInitialized();
  const arrange = useCallback(
    (products: readonly EarnProduct[]) => {
      const preferred = products.filter((product) => !isExclusive(product));
      return [
        {
          title: st('fsa_categorized_product_section_type_normal', { count: preferred.length }),
          products: preferred,
        },
        {
          title: st('fsa_categorized_product_section_type_exclusive'),
          products: products.filter(isExclusive),
        },
      ];
    },
    [st],
  );
  if (!isInitialized) return <FullScreenLoading />;
  return (
    <ProductList
      tag={StakingModuleTag.fsArbitrageV2}
      arrange={arrange}
      Card={FSAProductCard}
      none={st('earn_list_none')}
    />
  );
};

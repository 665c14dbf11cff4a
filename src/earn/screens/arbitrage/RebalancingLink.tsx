import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import {
  isProductAutoRebalancing,
  isProductCompositeAndIncludeStakingRewards,
} from '@/earn/products/attributes';
import type { EarnProduct } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { openRebalancing } from './openers';

interface Props {
  product: EarnProduct;
  /** Now, unless another time is given. */
  time?: number;
}

/** Leads to how a product has moved its money, last before a time; nothing for products that don't. */
export const RebalancingLink = ({ product, time }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const open = () =>
    openRebalancing({
      productId: product.product_id,
      time: time ?? now(),
      hasStaking: isProductCompositeAndIncludeStakingRewards(product),
    });
  return (
    isProductAutoRebalancing(product.attributes) && (
      <TouchableOpacity role="button" hitSlop={{ top: 10, bottom: 10 }} onPress={open}>
        <Text style={style.link}>{st('fsa_check_invest_portfolio_rebalancing')}</Text>
      </TouchableOpacity>
    )
  );
};

const styles = createStyles((t) => ({
  link: { fontSize: 12, lineHeight: 24, fontWeight: '600', color: t.link },
}));

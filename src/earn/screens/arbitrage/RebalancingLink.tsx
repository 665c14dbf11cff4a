/*
 * Shows a text link that opens the rebalancing sheet for a product. The timeline of payments
 * passes the time of a payment, so that the sheet fits that payment; the note on the next profit
 * passes none.
 */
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
  /** Milliseconds. Default: now. */
  time?: number;
}

/** Opens the last rebalancing before a time. Empty for products that aren't rebalanced automatically. */
export const RebalancingLink = ({ product, time }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // The current time is read on the tap and not on rendering, so a page that has been open for an
  // hour still asks for the latest rebalancing.
  const open = () =>
    openRebalancing({
      productId: product.product_id,
      time: time ?? now(),
      hasStaking: isProductCompositeAndIncludeStakingRewards(product),
    });
  // For other products, the condition leaves nothing to render, so callers can include the link
  // without checking.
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

import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { useRecentlyUnanswered } from '@/change/recovery/unanswered';
import { VButton, VButtonType } from '@/component/button/VButton';
import { earnLockKey } from '@/earn/money/changeEarn';
import { earnKinds } from '@/earn/products/earnKinds';
import type { EarnBalance, EarnProduct, StakingModuleTag } from '@/earn/terms';
import { investWhenAllowed, redeemWhenAllowed } from './gates';
import { openInvest, openRedeem } from './openers';
import { pageConfigOf } from './productPageConfigs';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
  /** Undefined while unknown. */
  holding?: EarnBalance;
  isSoldOut: boolean;
  /** Name of the product for screen readers, if a page has several. No button is then highlighted as the main one. */
  owner?: string;
  /** Called before the form for investing opens. */
  onInvest?: () => void;
}

/** Buttons for investing in a product and for redeeming. */
export const ProductButtons = ({ tag, product, holding, isSoldOut, owner, onInvest }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const lockKey = earnLockKey(product.product_id);
  const isBusy = useBusy(lockKey);
  const isUnanswered = useRecentlyUnanswered(lockKey);
  // The form stays available after a lost response, even if sold out, so that the user can check the outcome.
  const isClosed = isSoldOut && !isUnanswered && !isBusy;
  const { requiresIdentityCheck, invest = openInvest, redeem = openRedeem } = pageConfigOf(tag, product);
  const [openInvestForm, openRedeemForm] = requiresIdentityCheck
    ? [investWhenAllowed(invest), redeemWhenAllowed(redeem)]
    : [invest, redeem];
  const productReference = { tag, productId: product.product_id };
  return (
    <>
      {holding !== undefined && Number(holding.amount) !== 0 && (
        <VButton
          text={st('redeem')}
          owner={owner}
          disabled={isBusy}
          onPress={() => openRedeemForm(productReference)}
          style={style.button}
        />
      )}
      <VButton
        type={owner === undefined ? VButtonType.primary : VButtonType.default}
        // The text of `fund_not_sold_out` is "Sold out for now".
        text={st(isClosed ? 'fund_not_sold_out' : earnKinds[tag].investLabel)}
        owner={owner}
        loading={isBusy}
        disabled={isClosed}
        onPress={() => {
          onInvest?.();
          openInvestForm(productReference);
        }}
        style={style.button}
      />
    </>
  );
};

const styles = createStyles(() => ({ button: { flex: 1, paddingHorizontal: 8 } }));

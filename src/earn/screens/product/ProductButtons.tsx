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
import { faceOf } from './productFaces';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
  /** What the user has in it; nothing while that isn't known. */
  holding?: EarnBalance;
  isSoldOut: boolean;
  /** Its name, where other products stand on the page: there, none of the buttons is the one thing to do next. */
  owner?: string;
  onInvest?: () => void;
}

/** The ways into a product and out of it, side by side. */
export const ProductButtons = ({ tag, product, holding, isSoldOut, owner, onInvest }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const lockKey = earnLockKey(product.product_id);
  const isBusy = useBusy(lockKey);
  const isLost = useRecentlyUnanswered(lockKey);
  // After a lost answer its user may still ask what became of it.
  const isClosed = isSoldOut && !isLost && !isBusy;
  const { isGated, invest = openInvest, redeem = openRedeem } = faceOf(tag, product);
  const [goIn, goOut] = isGated ? [investWhenAllowed(invest), redeemWhenAllowed(redeem)] : [invest, redeem];
  const subject = { tag, productId: product.product_id };
  return (
    <>
      {holding !== undefined && Number(holding.amount) !== 0 && (
        <VButton
          text={st('redeem')}
          owner={owner}
          disabled={isBusy}
          onPress={() => goOut(subject)}
          style={style.button}
        />
      )}
      <VButton
        type={owner === undefined ? VButtonType.primary : VButtonType.default}
        text={st(isClosed ? 'fund_not_sold_out' : earnKinds[tag].investWord)}
        owner={owner}
        loading={isBusy}
        disabled={isClosed}
        onPress={() => {
          onInvest?.();
          goIn(subject);
        }}
        style={style.button}
      />
    </>
  );
};

const styles = createStyles(() => ({ button: { flex: 1, paddingHorizontal: 8 } }));

import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { useLostLately } from '@/change/lost/unanswered';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageFoot } from '@/component/page/PageFoot';
import { earnInWork } from '@/earn/money/changeEarn';
import { earnKinds, isSoldOut } from '@/earn/products/earnKinds';
import { investWhenAllowed, redeemWhenAllowed } from './gates';
import { openInvest, openRedeem } from './openers';
import type { ProductProps } from './ProductFace';
import { faceOf } from './productFaces';

/** The ways in and out, at the thumb. */
export const ProductActions = ({ tag, product, mine }: ProductProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const thing = earnInWork(product.product_id);
  const isBusy = useBusy(thing);
  const isLost = useLostLately(thing);
  // After a lost answer its user may still ask what became of it.
  const isClosed = isSoldOut(product, mine.quota) && !isLost && !isBusy;
  const { isGated, invest = openInvest, redeem = openRedeem } = faceOf(tag, product);
  const [goIn, goOut] = isGated ? [investWhenAllowed(invest), redeemWhenAllowed(redeem)] : [invest, redeem];
  const subject = { tag, productId: product.product_id };
  return (
    <PageFoot style={style.foot}>
      {mine.holding !== undefined && Number(mine.holding.amount) !== 0 && (
        <VButton text={st('redeem')} disabled={isBusy} onPress={() => goOut(subject)} style={style.button} />
      )}
      <VButton
        type={VButtonType.primary}
        text={st(isClosed ? 'fund_not_sold_out' : earnKinds[tag].investWord)}
        loading={isBusy}
        disabled={isClosed}
        onPress={() => goIn(subject)}
        style={style.button}
      />
    </PageFoot>
  );
};

const styles = createStyles(() => ({
  button: { flex: 1, paddingHorizontal: 8 },
  foot: { flexDirection: 'row', gap: 12 },
}));

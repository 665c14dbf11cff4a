/*
 * Displays the fee for withdrawing an amount early and what is left of the amount after it.
 * `EarlyWithdrawalFee` loads the product; until it is there, `Rows` gets no fee and displays
 * dashes. Then `FeeOfProduct` takes the fee from the hook and hands it to the same `Rows`.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { arbitrageProduct } from '@/card/money/transferSources';
import { ParamsList } from '@/component/row/ParamsList';
import { useMaxRedemptionFee } from '@/earn/composite/useMaxRedemptionFee';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

interface Props {
  /** Id of the arbitrage product from which money is withdrawn. */
  productId: string;
  amount: string;
  coin: string;
}

/** `fee` is undefined while loading. */
const Rows = ({ fee, amount, coin }: Omit<Props, 'productId'> & { fee?: SafeDecimal }) => {
  const st = useStr();
  const num = useNum();
  // The fee is rounded up and the remainder down, so neither figure looks better than the real
  // one. A fee of zero is still an object and therefore gets a number, not dashes.
  const amountText = (value: SafeDecimal | undefined, rounding: 'up' | 'down') =>
    value ? num(value, { precision: 6, coin, rounding }) : '--';
  return (
    <ParamsList
      data={[
        { title: st('card_move_fee'), value: amountText(fee, 'up') },
        {
          title: st('card_move_after_fee'),
          value: amountText(fee && new SafeDecimal(amount).minus(fee), 'down'),
        },
      ]}
    />
  );
};

/**
 * A component of its own because the hook needs a product, and hooks can't be called
 * conditionally.
 */
const FeeOfProduct = ({ product, ...amountProps }: Omit<Props, 'productId'> & { product: EarnProduct }) => (
  <Rows
    {...amountProps}
    fee={useMaxRedemptionFee(StakingModuleTag.fsArbitrageV2, product, amountProps.amount)}
  />
);

/** Maximum fee for an early withdrawal from arbitrage, and the minimum amount left after it. */
export const EarlyWithdrawalFee = ({ productId, ...amountProps }: Props) => {
  const { data: product } = useQuery(arbitrageProduct(productId));
  return product ? <FeeOfProduct {...amountProps} product={product} /> : <Rows {...amountProps} />;
};

import { useState } from 'react';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { CheckBox } from '@/component/choice/CheckBox';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { useMaxRedemptionFee } from '@/earn/composite/useMaxRedemptionFee';
import { redeem, redemptionDedupeKeyOf } from '@/earn/money/redeem';
import { earnKinds } from '@/earn/products/earnKinds';
import { feeText } from '@/earn/products/redemptionFees';
import { useCoinFormatters } from '@/earn/screens/composite/useCoinFormatters';
import type { UnclaimedProfit } from '@/earn/terms';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { parseTypedAmount } from '@/wallet/withdrawal/amount';
import { AmountForm } from './AmountForm';
import { openConfirmMoney } from './openConfirmMoney';
import type { ProductProps } from './ProductPageConfig';
import { useSettledProduct } from './useLatestProduct';

interface Props extends ProductProps {
  unclaimed?: UnclaimedProfit;
  onDone: () => void;
}

/** Form for redeeming from a flexible product, with the fee and the option to collect the profit. */
export const RedeemForm = ({ tag, product, mine, coupon, unclaimed, onDone }: Props) => {
  const { st, num, amount: show, costText } = useCoinFormatters(product.coin);
  const [text, setText] = useState('');
  const [withProfit, setWithProfit] = useState(false);
  const seen = useSettledProduct(product);
  const limits = earnKinds[tag].limits(product, mine).redeem;
  const amountText = parseTypedAmount(text) ?? '0';
  const rest = limits.max.minus(amountText);
  const cost = useMaxRedemptionFee(tag, product, amountText);
  const feeOrCost = () => {
    // Without an amount, shows the general fees.
    if (!Number(amountText)) return feeText(product, { st, num });
    return cost ? costText(cost) : '--';
  };
  const profit = new SafeDecimal(orNaN(unclaimed?.amount));
  // Redeeming everything always collects the profit.
  const collectsProfit = profit.greaterThan(0) && (withProfit || rest.isZero());
  const send = async (amount: string) => {
    // Free redemptions need no confirmation: the form shows everything already.
    if (!earnKinds[tag].isFree || !cost?.isZero())
      return openConfirmMoney({
        tag,
        product,
        way: 'redeem',
        amount,
        withProfit: collectsProfit,
        profit: collectsProfit ? profit.toFixed() : undefined,
        onConfirmed: onDone,
      });
    const outcome = await redeem({
      tag,
      seen: seen(),
      lines: [{ product, amount }],
      withProfit: collectsProfit,
    });
    if (mayHaveSucceeded(outcome)) onDone();
  };
  return (
    <AmountForm
      product={product}
      title={st('redeem')}
      action={(amount) => st('earn_redeem_amount', { amount })}
      text={text}
      onChange={setText}
      limits={limits}
      most={limits.max.toFixed()}
      hint={st('earn_invested', { amount: show(limits.max) })}
      rows={[
        { title: st('earn_redeem_rest'), value: rest.isNegative() ? '--' : show(rest) },
        { title: st('earn_redeem_fee'), value: feeOrCost() },
        {
          title: st('earn_leave_back'),
          value:
            Number(amountText) && cost && !rest.isNegative()
              ? show(new SafeDecimal(amountText).minus(cost))
              : '--',
        },
      ]}
      wish={redemptionDedupeKeyOf({ product, amount: amountText })}
      onSend={(amount) => void send(amount)}
      onDone={onDone}
    >
      {coupon && <HorizontalTips text={st('earn_redeem_coupon')} />}
      {profit.greaterThan(0) && (
        <CheckBox
          checked={collectsProfit}
          disabled={rest.isZero()}
          onPress={setWithProfit}
          label={st('earn_redeem_profit', { amount: show(profit) })}
        />
      )}
    </AmountForm>
  );
};

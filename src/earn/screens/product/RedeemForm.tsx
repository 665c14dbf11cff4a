/*
 * Takes an amount to redeem, previews what stays invested, the fee and the payback, and then sends
 * the redemption. The typed text is the source of all of this: the parsed amount, the remainder,
 * the fee query and the dedupe key are derived from it again on each render. Sending either opens
 * a separate confirmation or calls `redeem` directly, and `onDone` is handed to both ways.
 */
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
import { useDisplayedProduct } from './useLatestProduct';

interface Props extends ProductProps {
  /**
   * Optional in the type, but `MoneySheet` renders this form only once the value is known.
   */
  unclaimed?: UnclaimedProfit;
  onDone: () => void;
}

/** Form for redeeming from a flexible product, with the fee and the option to claim the profit. */
export const RedeemForm = ({ tag, product, userProduct, coupon, unclaimed, onDone }: Props) => {
  const { st, num, formatAmount, maxFeeText, paybackRow } = useCoinFormatters(product.coin);
  const [text, setText] = useState('');
  // The user's own choice. Redeeming everything overrides it in `claimsProfit` without changing
  // it, so a lower amount brings the earlier choice back.
  const [withProfit, setWithProfit] = useState(false);
  const getDisplayedProduct = useDisplayedProduct(product);
  const limits = earnKinds[tag].limits(product, userProduct).redeem;
  // Text that can't be parsed counts as '0': the remainder is then the whole maximum, and the fee
  // row shows the general fees.
  const amountText = parseTypedAmount(text) ?? '0';
  // Negative if the user types too much: with a maximum of 100, typing 120 gives -20. The rest is
  // then shown as '--', and the payback row gets no fee.
  const remainder = limits.max.minus(amountText);
  // Undefined while loading. The fee depends on the amount, and on the time since the last investment.
  const maxFee = useMaxRedemptionFee(tag, product, amountText);
  const feeDetails = () => {
    // Without an amount, shows the general fees.
    if (!Number(amountText)) return feeText(product, { st, num });
    return maxFee ? maxFeeText(maxFee) : '--';
  };
  const profit = new SafeDecimal(orNaN(unclaimed?.amount));
  // Redeeming everything always claims the profit.
  const claimsProfit = profit.greaterThan(0) && (withProfit || remainder.isZero());
  // A fee that is still loading also leads to the confirmation, as `!undefined` is true. Only a
  // fee known to be zero, on a kind with instant redemption, goes straight to `redeem`.
  const send = async (amount: string) => {
    // Immediate redemptions without a fee need no confirmation: the form already shows everything.
    if (!earnKinds[tag].hasInstantRedemption || !maxFee?.isZero())
      return openConfirmMoney({
        tag,
        product,
        operation: 'redeem',
        amount,
        withProfit: claimsProfit,
        profit: claimsProfit ? profit.toFixed() : undefined,
        onConfirmed: onDone,
      });
    const outcome = await redeem({
      tag,
      displayedProduct: getDisplayedProduct(),
      lines: [{ product, amount }],
      withProfit: claimsProfit,
    });
    // Otherwise the form stays open with the typed amount, so that the user can try again.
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
      maxAmount={limits.max.toFixed()}
      hint={st('earn_invested', { amount: formatAmount(limits.max) })}
      rows={[
        { title: st('earn_redeem_rest'), value: remainder.isNegative() ? '--' : formatAmount(remainder) },
        { title: st('earn_redeem_fee'), value: feeDetails() },
        paybackRow(amountText, Number(amountText) && !remainder.isNegative() ? maxFee : undefined),
      ]}
      dedupeKey={redemptionDedupeKeyOf({ product, amount: amountText })}
      onSend={(amount) => void send(amount)}
      onDone={onDone}
    >
      {coupon && <HorizontalTips text={st('earn_redeem_coupon')} />}
      {profit.greaterThan(0) && (
        <CheckBox
          checked={claimsProfit}
          disabled={remainder.isZero()}
          onPress={setWithProfit}
          label={st('earn_redeem_profit', { amount: formatAmount(profit) })}
        />
      )}
    </AmountForm>
  );
};

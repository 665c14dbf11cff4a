import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import { investedCoinOf } from '@/earn/dual/figures';
import { dualDedupeKeyOf } from '@/earn/dual/orders/investDual';
import { investmentLimits } from '@/earn/dual/products/productRules';
import type { DualInvestTag, DualProduct } from '@/earn/dual/terms';
import { amountProblem } from '@/earn/money/amountProblem';
import { earnLockKey } from '@/earn/money/changeEarn';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useTransferableAmount } from '@/wallet/transfer/transferableAmount';
import { parseTypedAmount, unclearNumberText } from '@/wallet/withdrawal/amount';

/**
 * The amount that the user types to invest in a product, with its validation. `investTag`: how the investment is made, as sent to
 * the server. `isBusy`: its request is pending.
 */
export const useTypedInvestment = (product: DualProduct, investTag: DualInvestTag, isBusy: boolean) => {
  const st = useStr();
  const [text, setText] = useState('');
  const { coin, decimals } = investedCoinOf(product, product.dual_type);
  // The spot account, despite the name.
  const transferable = useTransferableAmount('BOT_ACCOUNT', coin);
  const available = transferable === undefined ? undefined : new SafeDecimal(transferable);
  // Undefined if the text isn't a clear number.
  const amount = parseTypedAmount(text);
  const isUnanswered = useUnanswered(
    earnLockKey(product.product_id),
    dualDedupeKeyOf({ product, investTag, amount }),
  );
  // A request that is pending, or that may have succeeded, can already have reduced the balance.
  const mayBeSent = isBusy || isUnanswered;
  const { min, max } = investmentLimits(product);
  const isBalanceBelowMin = available !== undefined && min.greaterThan(available);

  const problemOf = () => {
    if (mayBeSent || !text) return undefined;
    if (amount === undefined) return unclearNumberText(st);
    if (isBalanceBelowMin) return st('not_enough_balance');
    return amountProblem({ amount, limits: { min, max, available }, coin, decimals });
  };
  const problem = problemOf();
  return {
    text,
    setText,
    coin,
    decimals,
    min,
    max,
    available,
    problem,
    /** The amount if it is valid. Not checked while a request may be pending, so that the confirmation stays open. */
    validAmount: Number(amount) > 0 && !problem ? amount : undefined,
    /** The balance is too low for any investment. The page offers a deposit then. */
    needsMoney: !mayBeSent && (isBalanceBelowMin || available?.isZero()),
  };
};

import type { CardPayment } from '@/card/paymentTerms';
import { useCardFigures } from '@/card/useCardFigures';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { totalOf } from './paymentSums';

/**
 * Amount of a payment without fees. Reversals return money to the user, always including the cross-border fee. So this fee is part
 * of what they return, and not a fee of their own.
 */
const amountBeforeFees = ({ amount, cross_fee_amount, kind }: CardPayment) =>
  new SafeDecimal(amount).plus(kind === 'REVERSAL' ? new SafeDecimal(cross_fee_amount ?? 0) : 0);

/**
 * Texts for the amounts of a payment, without a sign:
 * - `displayBillAmount`: charged to the account
 * - `displayLocalAmount`: in the shop's currency
 * - `displayCryptoAmount`: in the card's coin, including fees unless `isWithoutFees` is set
 */
export const useTranslateAmount = (payment: CardPayment | undefined, isWithoutFees = false) => {
  const { formatAmount } = useCardFigures();
  if (!payment) return { displayBillAmount: '--', displayLocalAmount: '--', displayCryptoAmount: '--' };
  const { account_markup_amount, account_currency, origin_amount, origin_currency, coin } = payment;
  const total = totalOf(payment);
  return {
    displayBillAmount: formatAmount(account_markup_amount, account_currency),
    displayLocalAmount: formatAmount(origin_amount, origin_currency),
    displayCryptoAmount: isWithoutFees
      ? formatAmount(amountBeforeFees(payment), coin)
      : formatAmount(total.amount, total.coin),
  };
};

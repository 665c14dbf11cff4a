import type { CardPayment } from '@/card/paymentTerms';
import { useCardFigures } from '@/card/useCardFigures';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { totalOf } from './paymentSums';

const amountWithoutFees = ({ amount, cross_fee_amount, kind }: CardPayment) => {
  // A reversal doesn't charge this fee: it returns the one of the original payment, in addition to `amount`.
  const returnedFee = kind === 'REVERSAL' ? (cross_fee_amount ?? 0) : 0;
  return new SafeDecimal(amount).plus(returnedFee);
};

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
      ? formatAmount(amountWithoutFees(payment), coin)
      : formatAmount(total.amount, total.coin),
  };
};

import type { CardPayment } from '@/card/terms';
import { useCardFigures } from '@/card/useCardFigures';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { totalOf } from './paymentSums';

/** Amount of a payment before fees. A reversal always returns the cross-border fee, too, so that this is part of its amount. */
const amountBeforeFees = ({ amount, cross_fee_amount, kind }: CardPayment) =>
  new SafeDecimal(amount).plus(kind === 'REVERSAL' ? new SafeDecimal(cross_fee_amount ?? 0) : 0);

/**
 * Amounts of a payment without a sign: charged to the account, in the shop's currency, and in the card's coin. `isWithoutFees`
 * leaves fees out of the last one only.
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

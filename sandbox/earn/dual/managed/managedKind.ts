// Simulates investments in managed products.

import { day } from '../../../core/spans';
import type { Kind } from '../../../exchange/bots/bot';
import { aboveMaximumError, belowMinimumError } from '../../../exchange/kinds/shares';
import { houseAccount } from '../../../exchange/ledger';
import { formatMoney, type Money, money, multiply, parseMoney, roundDown } from '../../../exchange/money';
import type { JsonObject } from '../../../market/wire';
import { decimalsOf } from '../dualMarkets';
import { offerDayStart } from '../dualProducts';
import { managedProductOf } from './managedProducts';

/**
 * An amount that is missing or can't be parsed counts as 0, which `terms`, `invest` and `redeem`
 * all reject as below the minimum.
 */
const amountOf = ({ amount }: JsonObject): Money => parseMoney(amount) ?? 0n;

/** Term of investments that a third party manages. */
const entrustedTerm = 30 * day;

/** Investment in a managed product. Interest is added each day. */
export const dualManaged: Kind = {
  type: 'dual_managed',
  isBot: false,
  // The pair comes from the product and overrides any `base` or `quote` in the request.
  complete: (request) => {
    const { base, currency } = managedProductOf(request.product_id);
    return { ...request, base, quote: currency };
  },
  terms: (request) => {
    const { coin, minAmount, maxAmount } = managedProductOf(request.product_id);
    const amount = amountOf(request);
    if (amount < minAmount) throw belowMinimumError(minAmount);
    if (amount > maxAmount) throw aboveMaximumError(maxAmount);
    return { funds: [[coin, amount]], minInvestment: minAmount };
  },
  start: (desk, request) => {
    const { product_id, coin, apr, minAmount, maxAmount, isEntrusted } = managedProductOf(request.product_id);
    // Newest first, because `unshift` adds at the front. Interest and redemptions add no entry, so
    // the sum of this list can differ from `balance()`.
    const purchases: { create_time: number; coin: string; amount: string }[] = [];
    const recordPurchase = (amount: Money) =>
      purchases.unshift({ create_time: desk.now(), coin, amount: formatMoney(amount) });
    recordPurchase(amountOf(request));
    const balance = () => desk.botBalance(coin);
    const payInterest = () => {
      // Multiplies before dividing, since bigint division drops the remainder. For example, 36500
      // USDT at an `apr` of 0.085 yield 3102.5 a year, so 8.5 are paid for the day. Each payment
      // is based on the balance at that moment.
      const interest = roundDown(multiply(balance(), money(apr)) / 365n, decimalsOf(coin));
      desk.core.ledger.move(houseAccount, desk.ledgerAccount, coin, interest, 'interest', desk.id);
      // Each payment schedules the next one, a day after the start of the current offer day, so
      // delays don't add up.
      desk.at(offerDayStart(desk.now()) + day, payInterest);
    };
    // The first payment comes at the next start of an offer day and isn't prorated, however late
    // in the day the investment began.
    desk.at(offerDayStart(desk.now()) + day, payInterest);
    // Users can't redeem these.
    if (isEntrusted) desk.at(desk.now() + entrustedTerm, () => desk.end());
    return {
      record: () => ({ product_id, coin, amount: formatMoney(balance()) }),
      // The balance is in the invested coin, so nothing has to be sold.
      close: () => {},
      actions: {
        invest: (body) => {
          const amount = amountOf(body);
          // Only the first investment must reach `minAmount`.
          if (amount <= 0n) throw belowMinimumError(minAmount);
          // The limit applies to the whole balance, not to a single purchase. With a maximum of
          // 100000 and a balance of 99950, investing 100 fails, and the error names the remaining
          // 50.
          if (balance() + amount > maxAmount) throw aboveMaximumError(maxAmount - balance());
          // Transfers first, so that a transfer that throws leaves no purchase in the list.
          desk.transfer('investment', 'in', amount, coin);
          recordPurchase(amount);
        },
        redeem: (body) => {
          const amount = amountOf(body);
          if (amount <= 0n) throw belowMinimumError(minAmount);
          if (amount > balance()) throw aboveMaximumError(balance());
          // The end pays out the whole balance.
          if (amount === balance()) desk.end();
          else desk.transfer('investment', 'out', amount, coin);
        },
      },
      lists: { purchases: () => ({ list: purchases }) },
    };
  },
};

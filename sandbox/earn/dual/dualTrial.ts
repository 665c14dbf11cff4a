// Simulates dual investments with lent money.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { day } from '../../core/spans';
import type { Kind } from '../../exchange/bots/bot';
import { debtAccountOf, houseAccount } from '../../exchange/ledger';
import { formatMoney, money } from '../../exchange/money';
import { startDualInvestment } from './dualCycle';
import { coinsOf, offerOf, quoteOf, withProductPair } from './dualProducts';
import { agreedOffer } from './dualTerms';
import { rejectWrongState } from './redeemEarly';

const coin = 'USDT';
const lentAmount = money(100);

/** Marks products that can be bought with the trial fund. The profit must be collected in time. */
export const trialFund = {
  activity_type: 'trial_fund',
  activity_id: 'trial-1',
  /** Time for collecting the profit after the end of the investment. */
  expire_span_time: 7 * day,
};
export const trialActivity = {
  activity_id: trialFund.activity_id,
  activity_type: trialFund.activity_type,
  activity_name: 'Trial fund',
  coin,
  invest_amount: formatMoney(lentAmount),
};

/** An investment with lent money. The user keeps the interest. */
export const dualTrial: Kind = {
  type: 'dual_trial',
  isBot: false,
  complete: (request) => withProductPair(request, request.product_id),
  terms: (request, _pair, core) => {
    // `coinsOf` returns the invested coin first.
    if (coinsOf(agreedOffer(core, request))[0] !== coin)
      throw new RejectedRequestError(40300100, `only ${coin} is lent`);
    return { funds: [], minInvestment: lentAmount };
  },
  start: (desk, { product_id, client_order_id }) => {
    const now = desk.now();
    const offer = offerOf(desk.core, product_id, now);
    const { ledger } = desk.core;
    ledger.lend(desk.ledgerAccount, coin, lentAmount, desk.id);
    const cycle = startDualInvestment(desk, offer, quoteOf(offer, now), lentAmount, {
      id: desk.id,
      tag: 'dualCoin',
      // The payout waits until the user collects it.
      settled: () => {},
    });
    /** Moves the whole payout, in whichever coin, to the exchange, and repays the loan. */
    const repayLoan = () => {
      ledger.empty(desk.ledgerAccount, houseAccount, 'trial', desk.id);
      ledger.move(houseAccount, debtAccountOf(desk.ledgerAccount), coin, lentAmount, 'trial', desk.id);
    };
    // If the user doesn't collect the profit in time, the exchange keeps it.
    desk.at(offer.expireTime + trialFund.expire_span_time, () => {
      repayLoan();
      desk.end();
    });
    return {
      record: () => ({
        ...cycle.record(),
        client_order_id,
        extra: trialFund,
        coin,
        amount: formatMoney(lentAmount),
      }),
      // The loan has been repaid before, so nothing is left to sell.
      close: () => {},
      actions: {
        cancel: rejectWrongState,
        collect: () => {
          const payout = cycle.payout();
          if (!payout) return rejectWrongState();
          repayLoan();
          // The exchange has received the whole payout, so it returns the user's part.
          ledger.move(houseAccount, desk.ledgerAccount, payout.coin, payout.income, 'interest', desk.id);
          cycle.markAsPaid();
          return desk.end();
        },
      },
      // The payout of an early redemption, which isn't possible with lent money.
      lists: { redemption: rejectWrongState },
    };
  },
};

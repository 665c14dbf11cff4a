// Simulates manual dual investments.

import type { Kind } from '../../exchange/bots/bot';
import { formatMoney, money, multiply } from '../../exchange/money';
import type { JsonObject } from '../../market/wire';
import { startDualInvestment } from './dualCycle';
import { type DualQuote, offerOf, quoteOf, withProductPair } from './dualProducts';
import { dualAmount, dualTerms } from './dualTerms';
import { redeemEarly, redemptionOf, rejectWrongState } from './redeemEarly';

/** Higher rate for a user's first investment: `extra_profit_mul` times the normal one. */
export const firstBoost = { activity_type: 'user_first', activity_id: 'first', extra_profit_mul: '3' };
const withBoost = (quote: DualQuote, { activity_type }: JsonObject): DualQuote =>
  activity_type === firstBoost.activity_type
    ? {
        ...quote,
        // The yield is `base_profit` × `profit_cos_ratio`.
        profit_cos_ratio: formatMoney(
          multiply(money(quote.profit_cos_ratio), money(firstBoost.extra_profit_mul)),
        ),
      }
    : quote;

/** A manual dual investment. The user must collect its payout. */
export const dualInvestment: Kind = {
  type: 'dual',
  isBot: false,
  complete: (request) => withProductPair(request, request.product_id),
  terms: (request, _pair, core) => dualTerms(core, request),
  start: (desk, request) => {
    const now = desk.now();
    const offer = offerOf(desk.core, request.product_id, now);
    const cycle = startDualInvestment(
      desk,
      offer,
      withBoost(quoteOf(offer, now), request),
      dualAmount(offer, request),
      {
        id: desk.id,
        tag: String(request.invest_tag),
        // The payout waits until the user collects it.
        settled: () => {},
      },
    );
    return {
      record: () => ({
        ...cycle.record(),
        client_order_id: request.client_order_id,
        coin: cycle.coin,
        amount: formatMoney(cycle.amount),
      }),
      // Marks the investment as paid. Called by `desk.end`, which then returns the balance to the user.
      close: () => cycle.markAsPaid(),
      actions: {
        collect: () => (cycle.hasSettled() ? desk.end() : rejectWrongState()),
        // Only possible while the order is being placed. Later, `redeem` ends the investment early.
        cancel: () => {
          if (!cycle.canCancel()) return rejectWrongState();
          cycle.cancel();
          return desk.end();
        },
        redeem: (body) => redeemEarly(cycle, body, desk.end),
      },
      lists: { redemption: () => redemptionOf(cycle) },
    };
  },
};

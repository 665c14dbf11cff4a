import { Refusal } from '../../account/Refusal';
import type { Kind, Terms } from '../../exchange/bots/bot';
import { tooLittle, tooMuch } from '../../exchange/kinds/shares';
import { type Money, money, readMoney, textOf, times } from '../../exchange/money';
import type { Item } from '../../market/wire';
import { investDual } from './dualCycle';
import { type DualOffer, type DualQuote, offerOf, quoteOf } from './dualProducts';

/** How much a request puts in: in the coin that the product takes. */
export const dualAmount = ({ type }: DualOffer, { base_amount, currency_amount }: Item): Money =>
  readMoney(type === 'DUAL_BASE' ? base_amount : currency_amount) ?? 0n;

/** What an investment takes, if it is neither too small nor too large. */
export const dualTerms = (offer: DualOffer, request: Item): Terms => {
  const { type, base, currency, least, most } = offer;
  const amount = dualAmount(offer, request);
  if (amount < least) throw tooLittle(least);
  if (amount > most) throw tooMuch(most);
  return { funds: [[type === 'DUAL_BASE' ? base : currency, amount]], least };
};

/** What a user's first investment gets on top. */
export const firstBoost = { activity_type: 'user_first', activity_id: 'first', extra_profit_mul: '3' };
const boosted = (quote: DualQuote, { activity_type }: Item): DualQuote =>
  activity_type === firstBoost.activity_type
    ? {
        ...quote,
        profit_cos_ratio: textOf(times(money(quote.profit_cos_ratio), money(firstBoost.extra_profit_mul))),
      }
    : quote;

export const cannot = (): never => {
  throw new Refusal(40300100, 'this investment is in another state by now');
};

/** An investment that its user has chosen. What it pays waits to be collected. */
export const dualInvestment: Kind = {
  type: 'dual',
  isBot: false,
  complete: (request) => ({ ...request, quote: 'USDT' }),
  terms: (request, _pair, core) => {
    const now = core.events.now();
    const offer = offerOf(core, request.product_id, now);
    const quote = quoteOf(offer, now);
    if (
      readMoney(request.base_profit) !== readMoney(quote.base_profit) ||
      readMoney(request.profit_cos_ratio) !== readMoney(quote.profit_cos_ratio)
    )
      throw new Refusal(40600200, 'this product pays something else by now');
    return dualTerms(offer, request);
  },
  start: (desk, request) => {
    const now = desk.now();
    const offer = offerOf(desk.core, request.product_id, now);
    const cycle = investDual(desk, offer, boosted(quoteOf(offer, now), request), dualAmount(offer, request), {
      id: desk.id,
      tag: String(request.invest_tag),
      settled: () => {},
    });
    return {
      record: () => ({
        ...cycle.record(),
        client_order_id: request.client_order_id,
        coin: cycle.coin,
        amount: textOf(cycle.amount),
      }),
      close: () => cycle.paidOut(),
      actions: {
        collect: () => (cycle.isPaid() ? desk.end() : cannot()),
        cancel: cannot,
        /** Pays less than was shown only to those who have agreed. */
        redeem: ({ redeem_amount, ignore_check_profit }) => {
          if (!cycle.canLeave()) return cannot();
          const shown = readMoney(redeem_amount) ?? 0n;
          if (cycle.refund() < shown && ignore_check_profit !== true)
            return { status: 'PROFIT_DECLINE', currentRefundInfo: cycle.redemption() };
          cycle.redeem();
          desk.end();
          return { status: 'SUCCESS' };
        },
      },
      lists: { redemption: () => (cycle.canLeave() ? cycle.redemption() : cannot()) },
    };
  },
};

import { Refusal } from '../../account/Refusal';
import type { Kind } from '../../exchange/bots/bot';
import { debtsOf, house } from '../../exchange/ledger';
import { money, textOf, times } from '../../exchange/money';
import { investDual } from './dualCycle';
import { cannot } from './dualKind';
import { offerOf, profitOf, quoteOf } from './dualProducts';

export const trialFund = { activity_type: 'trial_fund', activity_id: 'trial-1' };
const lent = money(100);

/** An investment with money that is lent to the user, who keeps what it earns. */
export const dualTrial: Kind = {
  type: 'dual_trial',
  isBot: false,
  complete: (request) => ({ ...request, base: String(request.product_id).split('-')[0], quote: 'USDT' }),
  terms: ({ product_id }, _pair, core) => {
    const { type } = offerOf(core, product_id, core.events.now());
    if (type !== 'DUAL_CURRENCY') throw new Refusal(40300100, 'only dollars are lent');
    return { funds: [], least: lent };
  },
  start: (desk, { product_id, client_order_id }) => {
    const now = desk.now();
    const offer = offerOf(desk.core, product_id, now);
    const quote = quoteOf(offer, now);
    const { ledger } = desk.core;
    ledger.lend(desk.purse, offer.currency, lent, desk.id);
    const cycle = investDual(desk, offer, quote, lent, {
      id: desk.id,
      tag: 'dualCoin',
      settled: () => {},
    });
    return {
      record: () => ({
        ...cycle.record(),
        client_order_id,
        extra: trialFund,
        coin: offer.currency,
        amount: textOf(lent),
      }),
      close: () => cycle.paidOut(),
      actions: {
        cancel: cannot,
        collect: () => {
          if (!cycle.isPaid()) return cannot();
          ledger.empty(desk.purse, house, 'trial', desk.id);
          ledger.move(house, debtsOf(desk.purse), offer.currency, lent, 'trial', desk.id);
          ledger.move(house, desk.purse, offer.currency, times(lent, profitOf(quote)), 'interest', desk.id);
          return desk.end();
        },
      },
    };
  },
};

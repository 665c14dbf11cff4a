// Lets tests act as merchants of the simulated card issuers.

import { RejectedRequestError, respondInEnvelope } from '../../account/RejectedRequestError';
import type { Service, World } from '../../core/service';
import { type Exchange, exchangeOf } from '../../exchange/exchange';
import { formatMoney, parseMoney } from '../../exchange/money';
import type { JsonObject } from '../../market/wire';
import type { Card, CardStatus } from '../cards/cards';
import { readAmount } from '../money/cardMoney';
import { type Payment, type Purchase, totalOf } from './payments';

// Switches are requests by which tests and developers act as a merchant, a cash machine or the card issuer.

const textIn = (value: unknown) => (typeof value === 'string' ? value : undefined);

/** Reads a purchase from the body of a switch. */
export const purchaseOf = ({ merchant, amount, currency, country, kind, pin }: JsonObject): Purchase => ({
  merchant: textIn(merchant) ?? (kind === 'atm' ? 'Cash machine' : 'Corner Shop'),
  amount: readAmount(amount),
  currency: textIn(currency) ?? 'USD',
  country: textIn(country),
  isCash: kind === 'atm',
  pin: textIn(pin),
});

/** Finds the card named in the body of a switch. */
export const cardIn = ({ cards }: Exchange, { card_id }: JsonObject): Card => {
  const card = cards.withId(card_id);
  if (!card) throw new RejectedRequestError(511_001, 'unknown card');
  return card;
};

const paymentSummary = (payment: Payment) => ({
  id: payment.id,
  state: payment.state,
  rejection: payment.rejection,
  total: formatMoney(totalOf(payment)),
});

const states: readonly CardStatus[] = ['PENDING', 'ACTIVE', 'FROZEN', 'BLOCKED', 'CANCELLED'];

/** By name. Tests call them with `sandbox.simulate('card/pay', { … })`. */
const switches: Record<string, (exchange: Exchange, body: JsonObject) => unknown> = {
  /**
   * Pays with a card: `{ "card_id": "7000101", "amount": "12.5", "currency": "EUR" }`. Can also contain `merchant`, `country`,
   * `kind` ("atm") and `pin`.
   */
  pay: (exchange, body) => paymentSummary(exchange.shops.buy(cardIn(exchange, body), purchaseOf(body))),
  /**
   * Settles a payment: `{ "id": "880001", "amount": "14" }`. Without an amount, `parseMoney` returns undefined, and the held
   * amount is settled.
   */
  settle: ({ shops }, { id, amount }) => {
    const payment = shops.find(id);
    shops.settle(payment, parseMoney(amount));
    return paymentSummary(payment);
  },
  /** Gives the held amount of a payment that is not settled yet back to the card. */
  release: ({ shops }, { id }) => {
    const payment = shops.find(id);
    shops.release(payment);
    return paymentSummary(payment);
  },
  /** Refunds the given amount, or all that remains. */
  refund: ({ shops }, { id, amount }) =>
    paymentSummary(shops.refund(shops.find(id), amount === undefined ? undefined : readAmount(amount))),
  /** Undoes a settled purchase completely, including its currency fee. */
  reverse: ({ shops }, { id }) => paymentSummary(shops.reverse(shops.find(id))),
  /** Changes a card's status as its issuer: `{ "card_id": "7000101", "status": "BLOCKED" }`. */
  status: (exchange, body) => {
    const status = states.find((candidate) => candidate === body.status);
    if (!status) throw new RejectedRequestError(-1, `no card is ${String(body.status)}`);
    cardIn(exchange, body).status = status;
    return body;
  },
};

const runSwitch = (
  world: World,
  body: JsonObject,
  action: (exchange: Exchange, body: JsonObject) => unknown,
) =>
  respondInEnvelope(() => {
    const exchange = exchangeOf(world);
    exchange.catchUp();
    const result = action(exchange, body);
    exchange.stream.flush();
    return result;
  });

export const shopSwitches: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    for (const [name, action] of Object.entries(switches))
      app.post<{ Body: JsonObject }>(`/card/${name}`, ({ body }) => runSwitch(world, body, action));
  },
};

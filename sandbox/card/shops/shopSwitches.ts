import { orRefuse, Refusal } from '../../account/Refusal';
import type { Service, World } from '../../core/service';
import { type Exchange, exchangeOf } from '../../exchange/exchange';
import { readMoney, textOf } from '../../exchange/money';
import type { Item } from '../../market/wire';
import type { Card, CardStatus } from '../cards/cards';
import { readAmount } from '../money/cardMoney';
import { type Payment, type Purchase, totalOf } from './payments';

const textIn = (value: unknown) => (typeof value === 'string' ? value : undefined);

/** What a switch says about a purchase. */
export const purchaseOf = ({ merchant, amount, currency, country, kind, pin }: Item): Purchase => ({
  merchant: textIn(merchant) ?? (kind === 'atm' ? 'Cash machine' : 'Corner Shop'),
  amount: readAmount(amount),
  currency: textIn(currency) ?? 'USD',
  country: textIn(country),
  isCash: kind === 'atm',
  pin: textIn(pin),
});

/** The card that a switch means. */
export const cardIn = ({ cards }: Exchange, { card_id }: Item): Card => {
  const card = cards.withId(card_id);
  if (!card) throw new Refusal(511_001, 'unknown card');
  return card;
};

const paymentToTell = (payment: Payment) => ({
  id: payment.id,
  state: payment.state,
  refusal: payment.refusal,
  total: textOf(totalOf(payment)),
});

const states: readonly CardStatus[] = ['PENDING', 'ACTIVE', 'FROZEN', 'BLOCKED', 'CANCELLED'];

const switches: Record<string, (exchange: Exchange, body: Item) => unknown> = {
  /** `{ "card_id": "7000101", "merchant": "Corner Shop", "amount": "12.5", "currency": "EUR", "country": "IRL" }`. */
  pay: (exchange, body) => paymentToTell(exchange.shops.buy(cardIn(exchange, body), purchaseOf(body))),
  /** The shop takes what it holds, or another amount: `{ "id": "880001", "amount": "14" }`. */
  settle: ({ shops }, { id, amount }) => {
    const payment = shops.find(id);
    shops.settle(payment, readMoney(amount));
    return paymentToTell(payment);
  },
  release: ({ shops }, { id }) => {
    const payment = shops.find(id);
    shops.release(payment);
    return paymentToTell(payment);
  },
  /** All that is left, unless an amount is named. */
  refund: ({ shops }, { id, amount }) =>
    paymentToTell(shops.refund(shops.find(id), amount === undefined ? undefined : readAmount(amount))),
  reverse: ({ shops }, { id }) => paymentToTell(shops.reverse(shops.find(id))),
  /** What the issuer makes of a card: `{ "card_id": "7000101", "status": "BLOCKED" }`. */
  status: (exchange, body) => {
    const status = states.find((known) => known === body.status);
    if (!status) throw new Refusal(-1, `no card is ${String(body.status)}`);
    cardIn(exchange, body).status = status;
    return body;
  },
};

const act = (world: World, body: Item, turn: (exchange: Exchange, body: Item) => unknown) =>
  orRefuse(() => {
    const exchange = exchangeOf(world);
    exchange.catchUp();
    const told = turn(exchange, body);
    exchange.stream.flush();
    return told;
  });

/** Shops and cash machines, as tests send them. */
export const shopSwitches: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    for (const [name, turn] of Object.entries(switches))
      app.post<{ Body: Item }>(`/card/${name}`, ({ body }) => act(world, body, turn));
  },
};

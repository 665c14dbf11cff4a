// Simulates purchases by bank card.

import { randomBytes } from 'node:crypto';
import { kycOf } from '../../account/kycService';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { utcDayStart } from '../../core/clock';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { formatMoney, type Money, money, multiply, roundDown, sumOf } from '../../exchange/money';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { missingIn } from './fiatApplications';
import { boughtFor, creditPurchase, dollarsFor, fiatFor, fiatPriceOf, readPayment } from './purchases';

// The app handles the error codes 511_002, 511_003, 511_005 and 511_012 of card purchases in a special way.

interface Card {
  card_id: string;
  brand: 'Visa' | 'Master';
  /** The last four digits. The full number is not stored. */
  last_digits: string;
  expiry: string;
  is_expired: boolean;
}
/** `abnormal` and `timeout` are failed payments. */
type Status = 'init' | 'pending' | 'success' | 'abnormal' | 'timeout';
interface CardOrder {
  id: string;
  /** Client id that identifies the order after a lost response. */
  clientId: string;
  userId: string;
  card: Card;
  coin: string;
  fiat: string;
  /** In the currency `fiat`, including the fee. */
  paid: Money;
  fee: Money;
  /** In coins. */
  received: Money;
  /** Price of one coin in `fiat`. */
  rate: Money;
  time: number;
  status: Status;
}
/** A page on which the user can add one card. */
interface Binding {
  userId: string;
  /** Name on the card. */
  name: string;
}

const cardsIn = oncePerWorld(() => new Map<string, Card[]>());
/** By the `pass` in the page's address. */
const bindingsIn = oncePerWorld(() => new Map<string, Binding>());
const ordersIn = oncePerWorld((): CardOrder[] => []);
const addressesIn = oncePerWorld(() => new Map<string, { firstname: string; lastname: string }>());

/** In dollars. */
const limits = { minPayment: money(15), maxPayment: money(5000), daily: money(10_000) };
/** Maximum number of payments per day. */
const maxOrders = 20;
const feeRate = money('0.02');
/** Milliseconds until the result of a payment is known. */
const paymentTime = 10_000;
/** Results of payments by the card's last digits. All others succeed. */
const resultsByDigits: Partial<Record<string, Status>> = {
  '0002': 'abnormal',
  '0003': 'timeout',
  '0004': 'pending',
};

export const cardsOf = ({ world, userId }: Pick<RequestContext, 'world' | 'userId'>): Card[] =>
  cardsIn(world).get(userId) ?? [];
export const removeCard = (context: RequestContext) => {
  const remainingCards = cardsOf(context).filter(({ card_id }) => card_id !== context.body.card_id);
  if (remainingCards.length === cardsOf(context).length)
    throw new RejectedRequestError(511_010, 'unknown card');
  cardsIn(context.world).set(context.userId, remainingCards);
  return {};
};

/** Name for card payments. `status` is whether the user has saved a billing address; the default is the verified name. */
export const billingAddressOf = ({ world, userId }: RequestContext) => {
  const name = addressesIn(world).get(userId);
  const { firstname = '', lastname = '' } = name ?? kycOf(world, userId);
  return { status: name !== undefined, firstname, lastname };
};
export const saveBillingAddress = ({ world, userId, body }: RequestContext) => {
  const text = (name: string) => String(body[name] ?? '').trim();
  const names = ['firstname', 'lastname', 'country', 'city', 'address', 'postal_code'];
  const missing = missingIn(body, names);
  if (missing) throw new RejectedRequestError(511_011, `${missing} is missing`);
  addressesIn(world).set(userId, { firstname: text('firstname'), lastname: text('lastname') });
  return {};
};

/** Creates a link to the page where the user enters a card. The name must match the billing address, if one is saved. */
export const startBinding = (context: RequestContext, host: string) => {
  const { world, userId, body } = context;
  const { status, firstname, lastname } = billingAddressOf(context);
  const billingName = `${firstname} ${lastname}`;
  const name = String(body.name ?? billingName).trim();
  if (status && name.toLowerCase() !== billingName.toLowerCase())
    throw new RejectedRequestError(511_003, 'the name does not match');
  const pass = randomBytes(16).toString('hex');
  bindingsIn(world).set(pass, { userId, name });
  return { url: `${host}/card/page?pass=${pass}` };
};
export const bindingFor = (world: World, pass: unknown) => bindingsIn(world).get(String(pass));

/** Adds a card from the page that `startBinding` links to. Returns an error message if it is invalid. */
export const bindCard = (
  world: World,
  pass: unknown,
  { number = '', expiry = '' }: Partial<Record<string, string>>,
) => {
  const binding = bindingFor(world, pass);
  const digits = number.replaceAll(/\D/g, '');
  if (!binding) return 'This page has been used already.';
  if (!/^[45]\d{15}$/.test(digits)) return 'This is no number of a Visa or Master card.';
  if (!/^(0[1-9]|1[0-2])\/\d\d$/.test(expiry)) return 'The expiry date is written as 08/29.';
  const { userId } = binding;
  bindingsIn(world).delete(String(pass));
  const [month, year] = expiry.split('/').map(Number);
  const card: Card = {
    card_id: randomBytes(6).toString('hex'),
    brand: digits.startsWith('4') ? 'Visa' : 'Master',
    last_digits: digits.slice(-4),
    expiry,
    // Months count from 0, so this is the start of the month after the expiry.
    is_expired: Date.UTC(2000 + (year ?? 0), month ?? 0) <= world.clock.now(),
  };
  cardsIn(world).set(userId, [...cardsOf({ world, userId }), card]);
  return undefined;
};

const ordersOf = (world: World, userId: string) => ordersIn(world).filter((order) => order.userId === userId);
/** Today's payments, except for failed ones: those that count towards the limits. */
const paidToday = ({ world, exchange, userId }: RequestContext) =>
  ordersOf(world, userId).filter(
    ({ time, status }) =>
      time >= utcDayStart(exchange.events.now()) && status !== 'abnormal' && status !== 'timeout',
  );

/** Limits for card payments in a currency. */
export const cardLimitsOf = (context: RequestContext) => {
  // Rejects unsupported currencies.
  const { fiat } = fiatPriceOf(context.exchange, 'USDT', context.query.fiat ?? 'USD');
  const usedLimit = sumOf(paidToday(context), (order) => dollarsFor(order.fiat, order.paid));
  const remainingLimit = limits.daily - usedLimit;
  const toFiatText = (dollars: Money) => formatMoney(roundDown(fiatFor(fiat, dollars), 2));
  return {
    fiat,
    min: toFiatText(limits.minPayment),
    max: toFiatText(remainingLimit < limits.maxPayment ? remainingLimit : limits.maxPayment),
    daily: toFiatText(limits.daily),
    daily_used: toFiatText(usedLimit),
  };
};

const feeOf = (paid: Money) => roundDown(multiply(paid, feeRate), 2);
export const cardFeeOf = ({ query: { amount } }: RequestContext) => ({
  fee: formatMoney(feeOf(readPayment(amount))),
  fee_rate: formatMoney(feeRate),
});

/** Rejects a purchase that can't be paid by card. Otherwise, returns the coin's price and the parsed payment. */
export const checkCardOrder = (context: RequestContext) => {
  const price = fiatPriceOf(context.exchange, context.body.coin, context.body.fiat);
  const paid = readPayment(context.body.amount);
  const paidOrders = paidToday(context);
  const dollarValue = dollarsFor(price.fiat, paid);
  if (dollarValue < limits.minPayment || dollarValue > limits.maxPayment)
    throw new RejectedRequestError(511_002, 'amount beyond the limits');
  if (paidOrders.length >= maxOrders) throw new RejectedRequestError(511_012, 'FIAT_CARD_ORDER_COUNT_LIMIT');
  if (sumOf(paidOrders, (order) => dollarsFor(order.fiat, order.paid)) + dollarValue > limits.daily)
    throw new RejectedRequestError(511_005, 'amount beyond the daily limit');
  return { price, paid };
};

const toWire = ({ id, clientId, card, coin, fiat, paid, fee, received, rate, time, status }: CardOrder) => ({
  order_id: id,
  client_order_id: clientId,
  status,
  card_id: card.card_id,
  brand: card.brand,
  last_digits: card.last_digits,
  coin,
  coin_amount: formatMoney(received),
  fiat,
  amount: formatMoney(paid),
  fee: formatMoney(fee),
  rate: formatMoney(rate),
  create_time: time,
});

/** Creates a purchase by card. The coins are credited after the payment has succeeded. */
export const createCardOrder = (context: RequestContext) => {
  const { world, exchange, userId, body } = context;
  return exchange.once(userId, body.client_order_id, body, () => {
    const card = cardsOf(context).find(({ card_id }) => card_id === body.card_id);
    if (!card || card.is_expired) throw new RejectedRequestError(511_010, 'this card cannot be used');
    const { price, paid } = checkCardOrder(context);
    const fee = feeOf(paid);
    const order: CardOrder = {
      // Contains `coin`, `fiat` and `rate`.
      ...price,
      id: String(8_000_001 + ordersIn(world).length),
      clientId: String(body.client_order_id ?? ''),
      userId,
      card,
      paid,
      fee,
      received: boughtFor(price, paid, fee),
      time: exchange.events.now(),
      status: 'pending',
    };
    ordersIn(world).push(order);
    exchange.events.at(order.time + paymentTime, () => {
      order.status = resultsByDigits[card.last_digits] ?? 'success';
      if (order.status === 'success') creditPurchase(world, exchange, order);
    });
    return toWire(order);
  });
};

export const cardOrder = ({ world, userId, params }: RequestContext) => {
  const order = ordersOf(world, userId).find(({ id }) => id === params.id);
  if (!order) throw new RejectedRequestError(511_013, 'unknown order');
  return toWire(order);
};
/** One page of orders, the newest first, optionally filtered by status. */
export const cardOrdersOf = ({ world, userId, query }: RequestContext) => {
  const { page = 1, pageSize = 10, status } = query;
  const selectedStatuses = new Set([status ?? []].flat().flatMap((names) => names.split(',')));
  const orders = ordersOf(world, userId)
    .filter((order) => !selectedStatuses.size || selectedStatuses.has(order.status))
    .toReversed();
  const firstIndex = (Number(page) - 1) * Number(pageSize);
  return { total: orders.length, list: orders.slice(firstIndex, firstIndex + Number(pageSize)).map(toWire) };
};

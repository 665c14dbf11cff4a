// Simulates bank transfers to the exchange.

import { randomBytes } from 'node:crypto';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import type { Exchange } from '../../exchange/exchange';
import { formatMoney, type Money, money } from '../../exchange/money';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { boughtFor, creditPurchase, dollarsFor, fiatPriceOf, readPayment } from './purchases';

/** A bank transfer to the exchange, for which the user receives USDT. */
interface BankOrder {
  id: string;
  /** Client id that identifies the order after a lost response. */
  clientId: string;
  userId: string;
  /** Payment provider. */
  company: string;
  fiat: string;
  /** Amount in `fiat`. `received` is in USDT. */
  paid: Money;
  received: Money;
  /** Price of one USDT in `fiat`. */
  rate: Money;
  time: number;
  /** "pending" until the user pays or cancels on the bank's page, "processing" until the money arrives. */
  status: 'pending' | 'processing' | 'success' | 'failed';
  /** Token that only gives access to the bank's page for this order. */
  pass: string;
}

// In dollars, also for payments in other currencies.
const limits = { min: money(10), max: money(50_000) };
/** Milliseconds until the money arrives. */
const transferTime = 20_000;
const coin = 'USDT';
const ordersIn = oncePerWorld((): BankOrder[] => []);

export const bankDetails = {
  beneficiary: { name: 'Velkor Sandbox Ltd', address1: '1 Quay Street', address2: 'Dublin' },
  beneficiary_bank: { iban: 'IE00SAND00000012345678', bic: 'SANDIE2D' },
};

const toWire = (order: BankOrder, host: string) => ({
  order_id: order.id,
  client_order_id: order.clientId,
  fiat_coin: order.fiat,
  fiat_amount: formatMoney(order.paid),
  coin,
  amount: formatMoney(order.received),
  exchange_rate: formatMoney(order.rate),
  status: order.status,
  create_time: order.time,
  ...(order.status === 'pending' && { url: `${host}/bank?pass=${order.pass}` }),
});

/** The newest order first. */
export const bankOrdersOf = ({ world, userId, params }: RequestContext, host: string) => ({
  records: ordersIn(world)
    .filter((order) => order.userId === userId && order.company === params.company)
    .map((order) => toWire(order, host))
    .toReversed(),
});

/** Creates an order. To prevent duplicates, a second pending one with the same provider, currency and amount needs `force`. */
export const createBankOrder = ({ world, exchange, userId, body, params }: RequestContext, host: string) =>
  exchange.once(userId, body.client_order_id, body, () => {
    const orders = ordersIn(world);
    const price = fiatPriceOf(exchange, coin, body.fiat_coin ?? 'EUR');
    const paid = readPayment(body.fiat_amount);
    const dollarValue = dollarsFor(price.fiat, paid);
    if (dollarValue < limits.min || dollarValue > limits.max)
      throw new RejectedRequestError(-4001, 'FBO_AMOUNT_LIMIT');
    const isRepeated = orders.some(
      (order) =>
        order.userId === userId &&
        order.status === 'pending' &&
        order.company === params.company &&
        order.fiat === price.fiat &&
        order.paid === paid,
    );
    if (isRepeated && body.force !== true) throw new RejectedRequestError(-4002, 'FBO_ORDER_EXIST');
    const order: BankOrder = {
      id: String(9_000_001 + orders.length),
      clientId: String(body.client_order_id ?? ''),
      userId,
      company: String(params.company),
      fiat: price.fiat,
      paid,
      received: boughtFor(price, paid),
      rate: price.rate,
      time: exchange.events.now(),
      status: 'pending',
      pass: randomBytes(16).toString('hex'),
    };
    orders.push(order);
    return toWire(order, host);
  });

/** The pending order for a token of the bank's page. */
export const bankOrderFor = (world: World, pass: unknown) =>
  ordersIn(world).find((order) => order.pass === pass && order.status === 'pending');

/** Called when the user pays or cancels on the bank's page. */
export const settleBankOrder = (world: World, exchange: Exchange, pass: unknown, isPaid: boolean) => {
  const order = bankOrderFor(world, pass);
  if (!order) return;
  order.status = isPaid ? 'processing' : 'failed';
  if (!isPaid) return;
  exchange.events.at(exchange.events.now() + transferTime, () => {
    order.status = 'success';
    creditPurchase(world, exchange, { ...order, coin });
  });
};

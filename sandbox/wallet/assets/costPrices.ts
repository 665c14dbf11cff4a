// Simulates the average cost of coins.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import type { Exchange } from '../../exchange/exchange';
import { type Entry, houseAccount } from '../../exchange/ledger';
import { divide, formatMoney, type Money, money, multiply, parseMoney } from '../../exchange/money';
import type { JsonObject } from '../../market/wire';
import { paymentOf } from '../fiat/purchases';
import { journalOf } from './journal';

/** A cost price that the user has entered. */
interface Change {
  id: string;
  coin: string;
  cost_price: string;
  last_cost_price: string;
  create_time: number;
  status: 'prepare' | 'success' | 'failed';
}

/** Milliseconds until a change is processed. */
const processingTime = 5000;
const changesIn = oncePerWorld(() => new Map<string, Change[]>());

/** The newest change first. */
export const changesOf = (world: World, userId: string, coin?: string): Change[] =>
  (changesIn(world).get(userId) ?? []).filter((change) => !coin || change.coin === coin);

/**
 * What was paid in trades, by the ledger entry that delivers the bought coins. A trade has three entries: the payment to the house,
 * its fee, and then the coins from the house.
 */
const tradePaymentsIn = (journal: readonly Entry[]) => {
  const payments = new Map<Entry, Pick<Entry, 'coin' | 'amount'>>();
  let payment: Entry | undefined;
  for (const entry of journal) {
    // `why` is the type of the entry, and `of` the id of the order that it belongs to.
    if (entry.why === 'trade' && entry.to === houseAccount) payment = entry;
    if (!payment || payment.of !== entry.of) continue;
    if (entry.why === 'fee' && entry.coin === payment.coin)
      payment = { ...payment, amount: payment.amount + entry.amount };
    if (entry.why === 'trade' && entry.from === houseAccount) payments.set(entry, payment);
  }
  return payments;
};

/** Purchase prices of a coin in dollars, by the ids of the ledger entries that bring it to the user. */
const purchasePricesOf = (world: World, { ledger, priceOf, market }: Exchange, coin: string) => {
  const tradePayments = tradePaymentsIn(ledger.journal);
  const costOf = (entry: Entry): Money | undefined => {
    const payment = tradePayments.get(entry);
    // Purchases with fiat money.
    if (!payment) return entry.why === 'purchase' ? paymentOf(world, entry.of) : undefined;
    const dollarPair = market.find(`${payment.coin}/USDT`);
    // USDT itself has no such pair.
    return dollarPair ? multiply(payment.amount, priceOf(dollarPair, entry.time)) : payment.amount;
  };
  const prices = new Map<string, Money>();
  // Traded coins first go to an account of the order. Their price is remembered for the entry that moves them to the spot account.
  const priceByAccount = new Map<string, Money>();
  for (const [index, entry] of ledger.journal.entries()) {
    if (entry.coin !== coin || entry.amount === 0n) continue;
    const cost = costOf(entry);
    const price = cost === undefined ? priceByAccount.get(entry.from) : divide(cost, entry.amount);
    if (price === undefined) continue;
    // Ids of ledger entries start with 1.
    prices.set(String(index + 1), price);
    if (tradePayments.has(entry)) priceByAccount.set(entry.to, price);
  }
  return prices;
};

/**
 * Average cost of a coin in USDT, now and after each of its journal entries. Purchases count at the paid price including the fee,
 * deposits at the market price of their time, and coins that return from another account of the user at what they have cost before.
 * Sales don't change the average. A cost price entered by the user replaces it.
 */
const costsOf = (world: World, exchange: Exchange, userId: string, coin: string) => {
  const after = new Map<string, string>();
  const pair = exchange.market.find(`${coin}/USDT`);
  // USDT itself has no such pair.
  if (!pair) return { after, latest: '1' };
  const userChanges = changesOf(world, userId, coin).filter(({ status }) => status === 'success');
  let heldAmount = 0n;
  let cost = 0n;
  const applyChangesUntil = (time: number) => {
    // The newest change comes first, so the next one to apply is the last of the list.
    while ((userChanges.at(-1)?.create_time ?? Infinity) < time)
      cost = multiply(heldAmount, money(userChanges.pop()?.cost_price ?? '0'));
  };
  const purchasePrices = purchasePricesOf(world, exchange, coin);
  /** Average cost of the coins that the user has moved to another account, such as savings or the collateral of a loan. */
  const costByAccount = new Map<string, Money>();
  const averageCost = () => (heldAmount > 0n ? formatMoney(divide(cost, heldAmount)) : '');
  for (const { id, time, amount } of journalOf(exchange, userId, { coin }).toReversed()) {
    applyChangesUntil(time);
    // Change of the balance, negative for sales.
    const change = money(amount);
    const { from = '', to = '' } = exchange.ledger.journal[Number(id) - 1] ?? {};
    if (change < 0n) {
      const average = heldAmount > 0n ? divide(cost, heldAmount) : 0n;
      if (to !== houseAccount) costByAccount.set(to, average);
      cost += multiply(change, average);
    } else {
      const price = purchasePrices.get(id) ?? costByAccount.get(from) ?? exchange.priceOf(pair, time);
      cost += multiply(change, price);
    }
    heldAmount += change;
    after.set(id, averageCost());
  }
  applyChangesUntil(Infinity);
  return { after, latest: averageCost() };
};

export const costPriceOf = (world: World, exchange: Exchange, userId: string, coin: string): string =>
  costsOf(world, exchange, userId, coin).latest;

/** Journal of a coin with the average cost after each entry. */
export const pricedJournalOf = (
  world: World,
  exchange: Exchange,
  userId: string,
  filter: Parameters<typeof journalOf>[2],
) => {
  const { after } = costsOf(world, exchange, userId, filter.coin ?? '');
  return journalOf(exchange, userId, filter).map((entry) => ({
    ...entry,
    cost_price: after.get(entry.id) ?? '',
  }));
};

/** Saves a cost price. It is applied after a delay, and fails if the user doesn't hold the coin. */
export const changeCostPrice = (
  world: World,
  exchange: Exchange,
  userId: string,
  body: JsonObject,
): Change => {
  const { coin, cost_price } = body;
  const price = parseMoney(cost_price);
  if (typeof coin !== 'string' || !price || price < 0n)
    throw new RejectedRequestError(-1, 'invalid cost price');
  const lastPrice = costPriceOf(world, exchange, userId, coin);
  const changes = changesOf(world, userId);
  const change: Change = {
    id: String(changes.length + 1),
    coin,
    cost_price: formatMoney(price),
    last_cost_price: lastPrice,
    create_time: exchange.events.now(),
    status: 'prepare',
  };
  changesIn(world).set(userId, [change, ...changes]);
  exchange.events.at(change.create_time + processingTime, () => {
    change.status = lastPrice ? 'success' : 'failed';
  });
  return change;
};

import { Refusal } from '../../account/Refusal';
import type { World } from '../../core/service';
import type { Exchange } from '../../exchange/exchange';
import { type Entry, house } from '../../exchange/ledger';
import { type Money, money, over, readMoney, textOf, times } from '../../exchange/money';
import type { Item } from '../../market/wire';
import { oncePerWorld } from '../../user/oncePerWorld';
import { paymentOf } from '../fiat/purchases';
import { journalOf } from './journal';

/** A user's own word on what a coin has cost. */
interface Change {
  id: string;
  coin: string;
  cost_price: string;
  last_cost_price: string;
  create_time: number;
  status: 'prepare' | 'success' | 'failed';
}

/** A change is worked through within this time. */
const pace = 5000;
const changesIn = oncePerWorld(() => new Map<string, Change[]>());

/** The newest first. */
export const changesOf = (world: World, userId: string, coin?: string): Change[] =>
  (changesIn(world).get(userId) ?? []).filter((change) => !coin || change.coin === coin);

/**
 * What was paid for coins that came by a purchase, by the ids of the journal. Orders buy into purses of their own, from which the
 * coins come to the spot account afterwards.
 */
const paidFor = (world: World, { ledger, priceOf, market }: Exchange, coin: string) => {
  const paid = new Map<string, Money>();
  const inPurse = new Map<string, Money>();
  let last: Entry | undefined;
  for (const [place, entry] of ledger.journal.entries()) {
    const { time, from, to, amount, why, of } = entry;
    if (why === 'trade' && to === house) last = entry;
    if (entry.coin !== coin || amount === 0n) continue;
    const payment = why === 'trade' && from === house && last?.of === of ? last : undefined;
    const dollars = market.find(`${payment?.coin}/USDT`);
    const cost = payment
      ? times(payment.amount, dollars ? priceOf(dollars, time) : money(1))
      : paymentOf(world, why === 'purchase' ? of : undefined);
    const price = cost === undefined ? inPurse.get(from) : over(cost, amount);
    if (price === undefined) continue;
    if (payment) inPurse.set(to, price);
    paid.set(String(place + 1), price);
  }
  return paid;
};

/**
 * What a coin has cost on average, in USDT: purchases raise it to what was paid, deposits to the price of their time, and sales
 * leave it alone. `after` tells it after each change of the coin, by the id of that.
 */
const costsOf = (world: World, exchange: Exchange, userId: string, coin: string) => {
  const after = new Map<string, string>();
  const pair = exchange.market.find(`${coin}/USDT`);
  if (!pair) return { after, latest: '1' };
  const words = changesOf(world, userId, coin).filter(({ status }) => status === 'success');
  let held = 0n;
  let cost = 0n;
  const hearUntil = (time: number) => {
    while ((words.at(-1)?.create_time ?? Infinity) < time)
      cost = times(held, money(words.pop()?.cost_price ?? '0'));
  };
  const paid = paidFor(world, exchange, coin);
  const average = () => (held > 0n ? textOf(over(cost, held)) : '');
  for (const { id, time, amount } of journalOf(exchange, userId, { coin }).toReversed()) {
    hearUntil(time);
    const change = money(amount);
    const isSale = change < 0n;
    const price = isSale
      ? held > 0n
        ? over(cost, held)
        : 0n
      : (paid.get(id) ?? exchange.priceOf(pair, time));
    cost += times(change, price);
    held += change;
    after.set(id, average());
  }
  hearUntil(Infinity);
  return { after, latest: average() };
};

export const costPriceOf = (world: World, exchange: Exchange, userId: string, coin: string): string =>
  costsOf(world, exchange, userId, coin).latest;

/** The changes of a coin, each with what the coin had cost on average after it. */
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

/** Notes what the user says. It counts after a while, and never for a coin that the user doesn't hold. */
export const changeCostPrice = (world: World, exchange: Exchange, userId: string, body: Item): Change => {
  const { coin, cost_price } = body;
  const price = readMoney(cost_price);
  if (typeof coin !== 'string' || !price || price < 0n) throw new Refusal(-1, 'invalid cost price');
  const last = costPriceOf(world, exchange, userId, coin);
  const changes = changesOf(world, userId);
  const change: Change = {
    id: String(changes.length + 1),
    coin,
    cost_price: textOf(price),
    last_cost_price: last,
    create_time: exchange.events.now(),
    status: 'prepare',
  };
  changesIn(world).set(userId, [change, ...changes]);
  exchange.events.at(change.create_time + pace, () => {
    change.status = last ? 'success' : 'failed';
  });
  return change;
};

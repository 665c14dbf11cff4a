import { Refusal } from '../../account/Refusal';
import type { World } from '../../core/service';
import type { Exchange } from '../../exchange/exchange';
import { money, over, readMoney, textOf, times } from '../../exchange/money';
import type { Item } from '../../market/wire';
import { perWorld } from '../../user/perWorld';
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
const changesIn = perWorld(() => new Map<string, Change[]>());

/** The newest first. */
export const changesOf = (world: World, userId: string, coin?: string): Change[] =>
  (changesIn(world).get(userId) ?? []).filter((change) => !coin || change.coin === coin);

/**
 * What a coin has cost on average, in USDT: purchases and deposits raise it to their prices, sales leave it alone. `after`
 * tells it after each change of the coin, by the id of that.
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
  const average = () => (held > 0n ? textOf(over(cost, held)) : '');
  for (const { id, time, amount } of journalOf(exchange, userId, { coin }).toReversed()) {
    hearUntil(time);
    const change = money(amount);
    const isSale = change < 0n;
    const price = isSale ? (held > 0n ? over(cost, held) : 0n) : exchange.priceOf(pair, time);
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

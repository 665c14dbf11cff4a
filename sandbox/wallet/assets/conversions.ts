import { Refusal } from '../../account/Refusal';
import { dollarsOf } from '../../exchange/core';
import type { Exchange } from '../../exchange/exchange';
import { house } from '../../exchange/ledger';
import { cut, type Money, money, over, readMoney, textOf, times } from '../../exchange/money';
import type { Asked } from '../../exchange/services/forTrader';

/** Of the value. */
const fee = money('0.001');
/** Balances below this worth, in US dollars, are small. */
const smallest = money(10);
/** Nobody gets a part of the smallest step. */
const decimals = 8;

const isTraded = ({ market }: Exchange, coin: unknown): coin is string =>
  coin === 'USDT' || market.find(`${String(coin)}/USDT`)?.kind === 'spot';

const receivedFor = (exchange: Exchange, from: string, to: string, amount: Money) => {
  const worth = times(dollarsOf(exchange, from), amount);
  return cut(over(worth - times(worth, fee), dollarsOf(exchange, to)), decimals);
};

const readSwap = (exchange: Exchange, { from, to, amount }: Partial<Record<string, unknown>>) => {
  const sent = readMoney(amount);
  if (!isTraded(exchange, from) || !isTraded(exchange, to) || from === to)
    throw new Refusal(-1, 'these coins cannot be converted');
  if (!sent || sent <= 0n) throw new Refusal(-1, 'invalid amount');
  return { from, to, sent, received: receivedFor(exchange, from, to, sent) };
};

/** What a conversion would give now. */
export const quoteOf = ({ exchange, query }: Asked) => {
  const { from, to, sent, received } = readSwap(exchange, query);
  return {
    from,
    to,
    amount: textOf(sent),
    received: textOf(received),
    price: textOf(over(dollarsOf(exchange, from), dollarsOf(exchange, to))),
    fee_rate: textOf(fee),
  };
};

/** Whoever has lost the answer finds the conversion by this. */
const idOf = (exchange: Exchange, { client_order_id }: Asked['body']) =>
  typeof client_order_id === 'string' ? client_order_id : exchange.createId();

const swap = (
  exchange: Exchange,
  userId: string,
  id: string,
  [from, sent]: [string, Money],
  [to, received]: [string, Money],
) => {
  const spot = `${userId}/spot`;
  exchange.ledger.move(spot, house, from, sent, 'convert', id);
  exchange.ledger.move(house, spot, to, received, 'convert', id);
};

/** Converts a coin into another one; not at all for less than `least`, which is what the user has seen. */
export const convert = ({ exchange, userId, body }: Asked) =>
  exchange.once(userId, body.client_order_id, body, () => {
    const { from, to, sent, received } = readSwap(exchange, body);
    if (received <= 0n) throw new Refusal(-1, 'invalid amount');
    if (received < (readMoney(body.least) ?? 0n)) throw new Refusal(-3020, 'the price has changed');
    const id = idOf(exchange, body);
    swap(exchange, userId, id, [from, sent], [to, received]);
    exchange.tellBalance(userId);
    return { id, from, to, amount: textOf(sent), received: textOf(received) };
  });

/** The free coins that are worth little, and what they would give. */
export const smallBalancesOf = ({ exchange, userId }: Pick<Asked, 'exchange' | 'userId'>, target = 'USDT') =>
  exchange.ledger
    .coinsOf(`${userId}/spot`)
    .filter(([coin]) => coin !== target && isTraded(exchange, coin))
    .map(([coin, amount]) => ({
      coin,
      amount,
      worth: times(dollarsOf(exchange, coin), amount),
      received: isTraded(exchange, target) ? receivedFor(exchange, coin, target, amount) : 0n,
    }))
    .filter(({ worth, received }) => worth < smallest && received > 0n);

/** Turns all that there is of some small balances into one coin. */
export const convertSmall = ({ exchange, userId, body }: Asked) =>
  exchange.once(userId, body.client_order_id, body, () => {
    const { coins, target = 'USDT' } = body;
    if (!isTraded(exchange, target)) throw new Refusal(-1, 'unknown coin');
    const small = smallBalancesOf({ exchange, userId }, target);
    const wanted = Array.isArray(coins) ? new Set(coins) : new Set();
    const chosen = small.filter(({ coin }) => wanted.has(coin));
    if (!chosen.length || chosen.length < wanted.size) throw new Refusal(-3021, 'not a small balance');
    const id = idOf(exchange, body);
    for (const { coin, amount, received } of chosen)
      swap(exchange, userId, id, [coin, amount], [target, received]);
    exchange.tellBalance(userId);
    return {
      id,
      target,
      received: textOf(chosen.reduce((sum, { received }) => sum + received, 0n)),
      list: chosen.map(({ coin, amount, received }) => ({
        coin,
        amount: textOf(amount),
        received: textOf(received),
      })),
    };
  });

/** Each coin that was converted, the newest first. */
export const conversionsOf = ({ exchange: { ledger }, userId }: Asked) => {
  const given = ledger.journal.flatMap((entry, place) => {
    const next = ledger.journal[place + 1];
    if (entry.why !== 'convert' || entry.from !== `${userId}/spot` || !next) return [];
    return [
      {
        id: `${entry.of}-${entry.coin}`,
        client_order_id: entry.of,
        type: 'EXCHANGE_COIN',
        time: entry.time,
        from_coin: entry.coin,
        from_amount: textOf(entry.amount),
        to_coin: next.coin,
        to_amount: textOf(next.amount),
      },
    ];
  });
  return given.toReversed();
};

// Simulates conversions between coins.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { usdPriceOf } from '../../exchange/core';
import type { Exchange } from '../../exchange/exchange';
import { houseAccount } from '../../exchange/ledger';
import { divide, formatMoney, type Money, money, multiply, roundDown } from '../../exchange/money';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';

/** Fee rate of the converted value. */
const feeRate = money('0.001');
/** Value in dollars below which a balance counts as small. */
const maxSmallValue = money(10);
/** Decimals of the received amount. */
const decimals = 8;

const isTraded = ({ market }: Exchange, coin: unknown): coin is string =>
  coin === 'USDT' || market.find(`${String(coin)}/USDT`)?.kind === 'spot';

const receivedFor = (exchange: Exchange, from: string, to: string, amount: Money) => {
  const value = multiply(usdPriceOf(exchange, from), amount);
  return roundDown(divide(value - multiply(value, feeRate), usdPriceOf(exchange, to)), decimals);
};

/** The client id identifies the conversion after a lost response. */
const idOf = (exchange: Exchange, { client_order_id }: RequestContext['body']) =>
  typeof client_order_id === 'string' ? client_order_id : exchange.createId();

const swap = (
  exchange: Exchange,
  userId: string,
  id: string,
  [from, sentAmount]: [string, Money],
  [to, received]: [string, Money],
) => {
  const spot = `${userId}/spot`;
  exchange.ledger.move(spot, houseAccount, from, sentAmount, 'convert', id);
  exchange.ledger.move(houseAccount, spot, to, received, 'convert', id);
};

/** Small spot balances. `received`: amount of the target coin that a conversion pays, after the fee. */
export const smallBalancesOf = (
  { exchange, userId }: Pick<RequestContext, 'exchange' | 'userId'>,
  target = 'USDT',
) =>
  exchange.ledger
    .coinsOf(`${userId}/spot`)
    .filter(([coin]) => coin !== target && isTraded(exchange, coin))
    .map(([coin, amount]) => ({
      coin,
      amount,
      worth: multiply(usdPriceOf(exchange, coin), amount),
      received: isTraded(exchange, target) ? receivedFor(exchange, coin, target, amount) : 0n,
    }))
    .filter(({ worth, received }) => worth < maxSmallValue && received > 0n);

/** Converts several small balances completely into one coin. */
export const convertSmall = ({ exchange, userId, body }: RequestContext) =>
  exchange.once(userId, body.client_order_id, body, () => {
    const { coins, target = 'USDT' } = body;
    if (!isTraded(exchange, target)) throw new RejectedRequestError(-1, 'unknown coin');
    const smallBalances = smallBalancesOf({ exchange, userId }, target);
    const requestedCoins = Array.isArray(coins) ? new Set(coins) : new Set();
    const selectedBalances = smallBalances.filter(({ coin }) => requestedCoins.has(coin));
    // Also rejected if one of the balances is no longer small.
    if (!selectedBalances.length || selectedBalances.length < requestedCoins.size)
      throw new RejectedRequestError(-1, 'TAPI_TRADE_AMOUNT_FILTER_DENIED');
    const id = idOf(exchange, body);
    for (const { coin, amount, received } of selectedBalances)
      swap(exchange, userId, id, [coin, amount], [target, received]);
    exchange.tellBalance(userId);
    return {
      id,
      target,
      received: formatMoney(selectedBalances.reduce((sum, { received }) => sum + received, 0n)),
      list: selectedBalances.map(({ coin, amount, received }) => ({
        coin,
        amount: formatMoney(amount),
        received: formatMoney(received),
      })),
    };
  });

const smallConversionsOf = ({ exchange: { ledger }, userId }: RequestContext) =>
  ledger.journal.flatMap((entry, index) => {
    // `swap` adds both entries of a conversion directly one after the other. Their `of` is the conversion's id.
    const received = ledger.journal[index + 1];
    if (entry.why !== 'convert' || entry.from !== `${userId}/spot` || !received) return [];
    return [
      {
        id: `${entry.of}-${entry.coin}`,
        client_order_id: entry.of,
        time: entry.time,
        base_coin: entry.coin,
        quote_coin: received.coin,
        side: 'sell',
        base_amount: formatMoney(entry.amount),
        quote_amount: formatMoney(received.amount),
      },
    ];
  });

/** All conversions, the newest first: those of small balances, and market orders of the conversion page. */
export const conversionsOf = (context: RequestContext) => {
  const { exchange, userId } = context;
  const orders = exchange.spot
    .all()
    .filter((order) => order.userId === userId && order.isConversion && order.filled)
    .map(({ id, clientId, pair, side, filled, cost, fee: orderFee, time, lastTradeTime = time }) => ({
      id,
      client_order_id: clientId,
      time: lastTradeTime,
      base_coin: pair.base,
      quote_coin: pair.quote,
      side,
      base_amount: formatMoney(filled),
      // What a buyer has paid including the fee, or what a seller has received after it.
      quote_amount: formatMoney(side === 'buy' ? cost + orderFee : cost - orderFee),
    }));
  return [...smallConversionsOf(context), ...orders].toSorted((a, b) => b.time - a.time);
};

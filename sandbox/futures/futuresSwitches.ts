// Lets tests act as another device of the demo user.

import { RejectedRequestError, respondInEnvelope } from '../account/RejectedRequestError';
import { demoUserId } from '../core/demoAccount';
import type { Service } from '../core/service';
import { type Exchange, exchangeOf } from '../exchange/exchange';
import { absolute, parseMoney } from '../exchange/money';
import { isJsonObject, type JsonObject } from '../market/wire';
import { beginStage } from './propTrading';

/** Closes the positions in a pair, or a one-click position by its id. */
const close = ({ positions, futures, holdings }: Exchange, { symbol, hm_order_id }: JsonObject) => {
  if (hm_order_id) return holdings.act(demoUserId, hm_order_id, 'cancel', {});
  const openPositions = positions.of(demoUserId).filter(({ pair }) => pair.symbol === symbol);
  if (!openPositions.length) throw new RejectedRequestError(-1, `nothing is held in ${String(symbol)}`);
  for (const { pair, size, side } of openPositions)
    futures.place({
      userId: demoUserId,
      pair,
      side: size > 0n ? 'SELL' : 'BUY',
      type: 'MARKET_QTY',
      positionSide: side,
      isReduceOnly: true,
      price: 0n,
      quantity: absolute(size),
    });
  return {};
};

/** Places an order at a line, as the user can draw it in the chart of the website. */
const drawLine = ({ market, futures, priceOf }: Exchange, { symbol, price, amount }: JsonObject) => {
  const [pair, at, quantity] = [market.find(String(symbol)), parseMoney(price), parseMoney(amount)];
  if (!pair || !at || !quantity)
    throw new RejectedRequestError(-1, 'a line needs a pair, a price and an amount');
  const { id } = futures.triggers.create({
    userId: demoUserId,
    pair,
    side: 'BUY',
    type: 'MARKET_QTY',
    positionSide: 'LONG',
    priceKind: 'last',
    comparison: at < priceOf(pair) ? 'LESS_EQUAL' : 'GREATER_EQUAL',
    price: at,
    // A market order needs no limit price, and its size is `quantity`, not a value to spend.
    limit: 0n,
    quantity,
    spending: 0n,
    isAtLine: true,
  });
  return { id };
};

/** Simulates actions of the demo user on another device, and funds from the exchange. */
export const futuresSwitches: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const addSwitch = (path: string, act: (exchange: Exchange, body: JsonObject) => object) =>
      app.post(`/futures/${path}`, ({ body }) =>
        respondInEnvelope(() => {
          const exchange = exchangeOf(world);
          exchange.catchUp();
          const response = act(exchange, isJsonObject(body) ? body : {});
          exchange.stream.flush();
          return response;
        }),
      );
    /** `{ "symbol": "BTC.PERP/USDT" }`, or `{ "hm_order_id": "1234" }` for a one-click position. */
    addSwitch('close', close);
    /** `{ "symbol": "BTC.PERP/USDT", "leverage": 20 }` */
    addSwitch('leverage', ({ market, futures }, { symbol, leverage }) => {
      const pair = market.find(String(symbol));
      if (!pair) throw new RejectedRequestError(-1, 'unknown pair');
      futures.settings.setLeverage(demoUserId, pair, Number(leverage));
      return {};
    });
    /** `{ "symbol": "BTC.PERP/USDT", "price": "60000", "amount": "0.01" }` */
    addSwitch('line', drawLine);
    /** Provides funds for prop trading: `{ "funds": "1000", "isReal": true }`. With `"isReal": false`, they are demo money. */
    addSwitch('stage', ({ events }, { funds, isReal = true }) => {
      const amount = parseMoney(funds);
      if (!amount) throw new RejectedRequestError(-1, 'a stage needs funds');
      beginStage(world, demoUserId, { funds: amount, isReal: isReal === true, time: events.now() });
      return {};
    });
  },
};

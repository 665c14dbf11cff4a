// Simulates the service for spot orders.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { spotRowsOf } from '../balances/spotRows';
import type { Holding } from '../bots/bot';
import { openOrdersOf, tradeToWire } from '../bots/tradeRecords';
import { usdPriceOf } from '../core';
import { houseAccount } from '../ledger';
import { divide, formatMoney, multiply, parseMoney } from '../money';
import { pageAfter } from '../pages';
import { type SpotOrder, toWire } from '../spot/spotOrders';
import { authenticatedRoute, type RequestContext } from './authenticatedRoute';

/** Error code of this host for expired tokens. */
const expired = 40101612;

const ownOrder = ({ exchange, userId, params }: RequestContext): SpotOrder => {
  const order = exchange.spot.find(params.id ?? '');
  if (order?.userId !== userId) throw new RejectedRequestError(-2012, 'unknown order');
  return order;
};

/** Places an order. Market orders that don't come from the form of the trade page are conversions. */
const placeOrder = ({ exchange, userId, body }: RequestContext, isFromForm = false) =>
  exchange.once(userId, body.client_order_id, body, () => {
    const { symbol, side, type, price, amount, spending } = body;
    const pair = exchange.market.find(String(symbol));
    if (!pair) throw new RejectedRequestError(-1, 'unknown pair');
    if (side !== 'buy' && side !== 'sell') throw new RejectedRequestError(-1, 'unknown side');
    if (type !== 'limit' && type !== 'market' && type !== 'post')
      throw new RejectedRequestError(-1, 'unknown type');
    const order = exchange.spot.place({
      userId,
      pair,
      side,
      type,
      clientId: String(body.client_order_id),
      price: parseMoney(price),
      amount: parseMoney(amount),
      spending: parseMoney(spending),
      isConversion: type === 'market' && !isFromForm,
    });
    return { id: order.id };
  });

/** Types of spot orders by those of the trade page. "MARKET_QTY" states the amount, "MARKET" can state the value to spend. */
const formTypes: Partial<Record<string, string>> = {
  LIMIT: 'limit',
  POST: 'post',
  MARKET: 'market',
  MARKET_QTY: 'market',
};

/** Places a spot order of the trade page, which uses the field values of futures orders. */
export const placeSpotOrder = (context: RequestContext) => {
  const { side, type, ...order } = context.body;
  const body = { ...order, side: String(side).toLowerCase(), type: formTypes[String(type)] };
  return placeOrder({ ...context, body }, true);
};

/** Orders of a bot in the format of spot orders. */
const ordersOfBot = (holding: Holding, isOpen: boolean) => {
  const strategy_id = holding.id;
  return isOpen
    ? openOrdersOf(holding).map((order) => ({ ...order, id: order.exchange_order_id, strategy_id }))
    : holding.history.trades.map(tradeToWire).map(({ fee, fee_coin, ...order }) => ({
        ...order,
        id: order.exchange_order_id,
        strategy_id,
        fee: { cost: fee, currency: fee_coin },
      }));
};

/** Open or finished orders, the newest first. Orders of bots ("strategies" in this API) are only included on request. */
const ordersOf =
  (isOpen: boolean) =>
  ({ exchange, userId, query }: RequestContext) => {
    const { symbol, limit = 100, from_id, include_strategy, strategy_id } = query;
    const manualOrders = exchange.spot
      .all()
      .filter((order) => order.userId === userId && (order.status === 'open') === isOpen)
      .map(toWire);
    // Includes investments such as loans, but these have no open orders.
    const holdings = exchange.holdings.of(userId).filter(({ id }) => !strategy_id || id === strategy_id);
    const orders = [
      ...(strategy_id ? [] : manualOrders),
      ...(strategy_id || include_strategy === 'true'
        ? holdings.flatMap((holding) => ordersOfBot(holding, isOpen))
        : []),
    ]
      .filter((order) => !symbol || order.symbol === symbol)
      // Of orders with the same time, the one that was placed last comes first.
      .toReversed()
      .toSorted((a, b) => b.timestamp - a.timestamp);
    return pageAfter(orders, from_id, limit);
  };

/** Balances of running bots. The page starts after the bot with the given id. */
const strategyBalances = ({ exchange, userId, query: { limit = '20', strategy_id } }: RequestContext) => {
  const bots = exchange.holdings
    .of(userId)
    .filter(({ status, kind }) => status === 'open' && kind.isBot !== false)
    .toReversed();
  return {
    strategies: pageAfter(bots, strategy_id, limit).map(({ id, kind, ledgerAccount }) => ({
      strategy_id: id,
      strategy_tag: kind.type,
      balances: exchange.ledger
        .coinsOf(ledgerAccount)
        .map(([coin, amount]) => ({ coin, free: formatMoney(amount), frozen: '0' })),
    })),
  };
};

/** Converts between stablecoins at the market price, without a fee. */
const convert = ({ exchange, userId, body }: RequestContext) =>
  exchange.once(userId, body.client_order_id, body, () => {
    const { ledger, market } = exchange;
    const coins = [body.source_coin, body.target_coin].map(String);
    const isStable = (coin: string) =>
      coin === 'USDT' || market.find(`${coin}/USDT`)?.tags.includes('stablecoin') === true;
    const [source = '', target = ''] = coins;
    const amount = parseMoney(body.source_amount) ?? 0n;
    if (!coins.every(isStable) || source === target)
      throw new RejectedRequestError(-1, 'only between stable coins');
    if (amount <= 0n) throw new RejectedRequestError(-1, 'invalid amount');
    const received = divide(multiply(amount, usdPriceOf(exchange, source)), usdPriceOf(exchange, target));
    const id = exchange.createId();
    ledger.move(`${userId}/spot`, houseAccount, source, amount, 'convert', id);
    ledger.move(houseAccount, `${userId}/spot`, target, received, 'convert', id);
    exchange.tellBalance(userId);
    return { id, source_amount: formatMoney(amount), target_amount: formatMoney(received) };
  });

/** Orders and balances of the spot market. */
export const spotService: Service = {
  hosts: ['velkorSpotApiHost'],
  register: (app, world) => {
    app.post('/order/', authenticatedRoute(world, placeOrder, expired));
    app.get(
      '/order/:id/',
      authenticatedRoute(world, (context) => toWire(ownOrder(context)), expired),
    );
    app.delete(
      '/order/:id/',
      authenticatedRoute(
        world,
        (context) => {
          context.exchange.spot.cancel(ownOrder(context));
          return {};
        },
        expired,
      ),
    );
    app.get('/open_orders/', authenticatedRoute(world, ordersOf(true), expired));
    app.get('/closed_orders/', authenticatedRoute(world, ordersOf(false), expired));
    app.get('/strategy_balance/', authenticatedRoute(world, strategyBalances, expired));
    app.post('/convert/', authenticatedRoute(world, convert, expired));
    app.get(
      '/balance/',
      authenticatedRoute(
        world,
        ({ exchange, userId }) => ({
          timestamp: exchange.stamp(),
          currencies: Object.fromEntries(
            spotRowsOf(exchange.ledger, userId).map(({ coin, free, frozen, assets }) => [
              coin,
              { free, used: frozen, total: assets },
            ]),
          ),
        }),
        expired,
      ),
    );
  },
};

// Simulates spot orders.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { type ExchangeCore, usdPriceOf } from '../core';
import { divide, formatMoney, minOf, type Money, money, multiply, roundDown } from '../money';
import { type Order, orderToWire } from '../order';
import { spotFee, trade } from './trade';

export interface SpotOrder extends Order {
  side: 'buy' | 'sell';
  type: 'limit' | 'market' | 'post';
  /** In the base coin; 0 for an order by value. */
  amount: Money;
  /** Placed by the conversion page. These orders have a list of their own. */
  isConversion?: boolean;
}

export interface SpotRequest extends Pick<
  SpotOrder,
  'userId' | 'clientId' | 'pair' | 'side' | 'type' | 'isConversion'
> {
  price?: Money;
  amount?: Money;
  /** Total of a market purchase in the quote coin, including the fee. Replaces `amount`. */
  spending?: Money;
}

/** Minimum order value in USDT. */
const minValue = money(5);
/** Limit orders that wait for their price are filled in two parts above this value in the quote coin. */
const largeValue = money(20_000);

const one = money(1);

/** Market purchases of meme coins pay their fee in the bought coin, all other orders in the quote coin. */
const isFeeInBase = ({ pair, side, type }: Pick<SpotOrder, 'pair' | 'side' | 'type'>) =>
  pair.kind === 'meme' && side === 'buy' && type === 'market';

/** Spot orders. The house is the counterparty of all trades, as soon as the price is reached. */
export const createSpot = (core: ExchangeCore) => {
  const { events, ledger, stream, market, createId, priceOf } = core;
  const orders = new Map<string, SpotOrder>();
  /** Functions that stop waiting for the price or the second part of an order, by order id. */
  const priceWatches = new Map<string, () => void>();

  const orderAccountOf = ({ id, userId }: SpotOrder) => `${userId}/order/${id}`;
  const spotAccountOf = ({ userId }: SpotOrder) => `${userId}/spot`;
  const pushOrder = (order: SpotOrder) => {
    stream.push(order.userId, 'velkor_order', order.id, () => toWire(order));
    core.tellBalance(order.userId);
  };

  /** Returns unspent coins to the spot account. Filled orders are `closed`. */
  const end = (order: SpotOrder, status: 'closed' | 'canceled') => {
    order.status = status;
    priceWatches.get(order.id)?.();
    priceWatches.delete(order.id);
    ledger.empty(orderAccountOf(order), spotAccountOf(order), 'unfreeze', order.id);
  };

  /** Trades a part of an order with the house. `rate` is the fee rate. */
  const fill = (order: SpotOrder, price: Money, amount: Money, rate: Money) => {
    const { pair, side } = order;
    const deal = trade(
      ledger,
      pair,
      { side, price, amount, rate, isFeeInBase: isFeeInBase(order) },
      { from: orderAccountOf(order), to: spotAccountOf(order), of: order.id },
    );
    order.filled += deal.amount;
    order.cost += deal.value;
    order.fee += deal.fee;
    order.lastTradeTime = events.now();
    if (order.amount && order.filled >= order.amount) end(order, 'closed');
    pushOrder(order);
  };

  /** Fills an order from the order book, the best price first. */
  const fillFromBook = (order: SpotOrder, spending: Money) => {
    const { bids, asks } = market.orderBook(order.pair, events.now(), 50);
    // An amount of the base coin, or of the quote coin for an order by value.
    let remaining = order.amount || spending;
    /** Cost of an order for a value of 1, with a fee in the quote coin. */
    const costFactor = one + (isFeeInBase(order) ? 0n : spotFee.taker);
    for (const { price, quantity } of order.side === 'buy' ? asks : bids) {
      const levelPrice = money(price.toFixed(order.pair.decimals));
      const isReached =
        order.price === 0n || (order.side === 'buy' ? levelPrice <= order.price : levelPrice >= order.price);
      if (!isReached || order.status !== 'open') break;
      const requestedAmount = order.amount ? remaining : divide(remaining, multiply(levelPrice, costFactor));
      const payableAmount =
        order.side === 'buy'
          ? divide(ledger.balance(orderAccountOf(order), order.pair.quote), multiply(levelPrice, costFactor))
          : requestedAmount;
      const amount = roundDown(
        minOf(requestedAmount, payableAmount, money(quantity)),
        order.pair.amountDecimals,
      );
      if (amount === 0n) break;
      fill(order, levelPrice, amount, spotFee.taker);
      remaining -= order.amount ? amount : multiply(multiply(levelPrice, amount), costFactor);
    }
  };

  const waitForPrice = (order: SpotOrder) => {
    const { pair, side, price } = order;
    const act = () => {
      const remainingAmount = order.amount - order.filled;
      const isLarge = order.filled === 0n && multiply(remainingAmount, price) > largeValue;
      const part = isLarge ? roundDown(remainingAmount / 2n, pair.amountDecimals) : remainingAmount;
      fill(order, price, part, spotFee.maker);
      // The second part of a large order follows after four seconds.
      if (order.status === 'open') priceWatches.set(order.id, events.at(events.now() + 4000, act));
    };
    const reached = side === 'buy' ? 'below' : 'above';
    priceWatches.set(
      order.id,
      events.atPrice({ pair, kind: 'last' }, reached, Number(formatMoney(price)), act),
    );
  };

  const place = (request: SpotRequest): SpotOrder => {
    const { pair, side, type, userId, price = 0n, amount = 0n, spending = 0n } = request;
    const order: SpotOrder = {
      id: createId(),
      userId,
      clientId: request.clientId,
      isConversion: request.isConversion,
      pair,
      side,
      type,
      price: type === 'market' ? 0n : price,
      amount: roundDown(amount, pair.amountDecimals),
      filled: 0n,
      cost: 0n,
      fee: 0n,
      status: 'open',
      time: events.now(),
    };
    if (type !== 'market' && price <= 0n) throw new RejectedRequestError(-2001, 'lowPrice');
    const value = spending || multiply(order.amount, order.price || priceOf(pair));
    if (order.amount === 0n && spending === 0n) throw new RejectedRequestError(-2002, 'lowAmount');
    if (multiply(value, usdPriceOf(core, pair.quote)) < minValue)
      throw new RejectedRequestError(-2003, 'lowQuoteAmount');

    // Includes the fee.
    const costAt = (orderPrice: Money) =>
      spending || multiply(multiply(order.amount, orderPrice), one + spotFee.taker);
    const expectedPrice = order.price || priceOf(pair);
    const worstPrice = order.price || multiply(expectedPrice, money('1.05'));
    // A buyer needs the cost at the expected price. A market order can cost more, which is reserved if the balance allows it.
    const [coin, neededAmount, maxAmount] =
      side === 'buy'
        ? [pair.quote, costAt(expectedPrice), costAt(worstPrice)]
        : [pair.base, order.amount, order.amount];
    const balance = ledger.balance(spotAccountOf(order), coin);
    if (neededAmount === 0n || balance < neededAmount)
      throw new RejectedRequestError(-2010, 'insufficient balance');
    ledger.move(
      spotAccountOf(order),
      orderAccountOf(order),
      coin,
      minOf(maxAmount, balance),
      'freeze',
      order.id,
    );
    orders.set(order.id, order);
    // Post-only orders wait for the price instead of filling others from the order book.
    if (type !== 'post') fillFromBook(order, spending);
    if (order.status === 'open' && type === 'market') end(order, order.filled ? 'closed' : 'canceled');
    if (order.status === 'open') waitForPrice(order);
    pushOrder(order);
    return order;
  };

  const cancel = (order: SpotOrder) => {
    if (order.status !== 'open') throw new RejectedRequestError(-2011, 'order is not open');
    end(order, 'canceled');
    pushOrder(order);
  };

  return { place, cancel, find: (id: string) => orders.get(id), all: () => [...orders.values()] };
};

/** Response record of an order. */
export const toWire = (order: SpotOrder) => ({
  ...orderToWire(order),
  fee: {
    cost: formatMoney(order.fee),
    currency: isFeeInBase(order) ? order.pair.base : order.pair.quote,
  },
  side: order.side,
  type: order.type,
  amount: formatMoney(order.amount),
});

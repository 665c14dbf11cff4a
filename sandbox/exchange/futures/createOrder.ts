import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { ExchangeCore } from '../core';
import { divide, type Money, roundDown } from '../money';
import { priceOfLevel } from './bookLevel';
import type { FuturesOrder, FuturesRequest } from './order';

/** 0 if the request has neither a price nor a level of the order book. */
const limitPriceOf = (core: ExchangeCore, { price, level }: FuturesRequest): Money => {
  if (price) return price;
  return level ? priceOfLevel(core, level) : 0n;
};

/** Creates the order for a request, which is neither stored nor started yet. Rejects invalid prices and quantities. */
export const createOrder = (
  core: ExchangeCore,
  request: FuturesRequest,
  positionMode: FuturesOrder['positionMode'],
): FuturesOrder => {
  // `isSliced` isn't part of the order: it only determines how the order is filled.
  const { userId, pair, side, type, spending = 0n, isSliced: _isSliced, ...details } = request;
  const isOneWay = positionMode === 'BUYSELL';
  if (!isOneWay && request.positionSide === 'BOTH')
    throw new RejectedRequestError(-2023, 'the side of the position is missing');
  // Buying for a short position closes it, as selling does for a long one.
  const closedSide = side === 'BUY' ? 'SHORT' : 'LONG';
  const isReduceOnly = request.isReduceOnly === true || request.positionSide === closedSide;
  const isMarket = type === 'MARKET' || type === 'MARKET_QTY';
  const price = isMarket ? 0n : limitPriceOf(core, request);
  const latest = core.priceOf(pair);
  const order: FuturesOrder = {
    ...details,
    userId,
    pair,
    side,
    type,
    id: core.createId(),
    // Reduce-only orders name the side that they close, also in one-way mode.
    positionSide: isOneWay && !isReduceOnly ? 'BOTH' : request.positionSide,
    positionMode,
    isReduceOnly,
    source: request.source ?? 'MANUAL',
    price,
    quantity: roundDown(request.quantity || divide(spending, latest), pair.amountDecimals),
    filled: 0n,
    opened: 0n,
    cost: 0n,
    fee: 0n,
    status: 'open',
    time: core.events.now(),
  };
  if (order.quantity <= 0n) throw new RejectedRequestError(-2002, 'lowAmount');
  if (!isMarket && price <= 0n) throw new RejectedRequestError(-2001, 'lowPrice');
  // A post-only order must not be filled immediately.
  const canFillNow = side === 'BUY' ? price > latest : price < latest;
  if (type === 'POST' && canFillNow) throw new RejectedRequestError(-2025, 'the order would not wait');
  return order;
};

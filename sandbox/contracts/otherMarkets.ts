// Requests and responses of the real services for spot orders on other markets, charts and listings.
// No real server has confirmed yet what is "assumed".

import { baseAmount, fraction, price, quoteAmount } from './amounts';
import { type Contracts, type Proof } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import { pair } from './olderBots';
import { boolean, id, integer, text, timestamp, timestampMs } from './values';

/** Signed with the spot key. Which token is sent is unknown. */
const spotKey: Proof[] = [
  'None signed',
  'Access signed',
  'Spot signed',
  'AccessAndSpot signed',
  'FullToken signed',
  'Access without Bearer signed',
  'Spot without Bearer signed',
  'AccessAndSpot without Bearer signed',
  'FullToken without Bearer signed',
];

/**
 * spotKey lists several proofs because the token is unsettled, so narrowing it changes all signed
 * entries at once. A field with null as a choice differs from an optional one: a market order
 * names both amount and spending, and the unused one is null, while the filters of
 * fetch_open_orders can simply be left out. Orders of another type need price and amount, and a
 * note that may be null. start_time takes 0 as well as a timestamp, and it uses timestamp, whereas
 * the chart and listing entries use timestampMs. Entries without a response, such as cancel_order,
 * state nothing about the answer.
 */
export const otherMarkets: Contracts = {
  'POST TRADE_RPC_HOST/trades/fetch_markets': {
    tokens: 'None',
    body: { exchange: text },
    response: listOf({ base: text, quote: text, ...anyFields }),
  },
  'POST TRADE_RPC_HOST/trades/create_order': {
    tokens: spotKey,
    body: oneOf(
      {
        type: 'market',
        ...pair,
        symbol: text,
        side: oneOf('buy', 'sell'),
        amount: oneOf(baseAmount, null),
        spending: oneOf(quoteAmount, null),
      },
      {
        type: text,
        ...pair,
        symbol: text,
        side: oneOf('buy', 'sell'),
        price: price,
        amount: baseAmount,
        note: oneOf(text, null),
      },
    ),
  },
  'POST TRADE_RPC_HOST/trades/cancel_order': {
    tokens: spotKey,
    body: { ...pair, symbol: text, order_id: text, side: oneOf('buy', 'sell') },
  },
  'POST TRADE_RPC_HOST/trades/fetch_open_orders': {
    tokens: spotKey,
    body: {
      exchange: text,
      base: optional(text),
      quote: optional(text),
      symbol: optional(text),
      orderId: optional(id),
      limit: optional(integer),
      is_manual: optional(boolean),
      strategy_id: optional(id),
    },
  },
  'POST TRADE_RPC_HOST/broker/fill_fetch_record': {
    tokens: spotKey,
    body: { exchange: text, coin: text, type: text, start_time: oneOf(timestamp, 0) },
    response: listOf(anyFields),
  },
  'POST TRADE_RPC_HOST/broker/merge_balance': { tokens: spotKey, body: { exchange: text } },
  'POST TRADE_RPC_HOST/futures/get_swap_fee': {
    tokens: spotKey,
    body: { exchange: text },
    response: { taker: fraction, ...anyFields },
  },

  // Charts and listings
  'GET botTradeHost/kline/smart_trades_history': {
    tokens: 'None',
    query: anyFields,
    response: listOf({ timestamp: timestampMs, price: price, ...anyFields }),
  },
  'GET lApi/symbol_pending_list': {
    tokens: 'None',
    query: {},
    response: {
      list: optional(listOf({ base: text, quote: text, online_at: assumed(timestampMs), ...anyFields })),
      ...anyFields,
    },
  },
  'GET lApi/symbol_activity_list': {
    tokens: 'None',
    query: { base: text, quote: text },
    response: {
      activity_id: id,
      list: listOf({ banner: optional(anyFields), popup: optional(anyFields), ...anyFields }),
      ...anyFields,
    },
  },
  'GET lApi/symbol': {
    tokens: 'None',
    query: { base: text, quote: text },
    response: {
      ...allAssumed({ base: optional(text), quote: optional(text), online_at: optional(timestampMs) }),
      ...anyFields,
    },
  },
};

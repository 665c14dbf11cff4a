// Requests and responses of the real services for spot orders.

import { baseAmount, coinAmount, fraction, price, quoteAmount, signed } from './amounts';
import { type Contracts, unchecked } from './contract';
import { anyFields, listOf, oneOf, optional } from './fields';
import { boolean, clientId, id, integer, text, timestamp } from './values';

const spotOrder = {
  id: text,
  type: text,
  symbol: text,
  side: oneOf('buy', 'sell'),
  price: optional(price),
  amount: optional(baseAmount),
  filled: baseAmount,
  cost: optional(quoteAmount),
  average: optional(price),
  fee: optional({ cost: signed(coinAmount), currency: text }),
  status: text,
  timestamp: timestamp,
  ...anyFields,
};

const newSpotOrder = {
  exchange: text,
  base: text,
  quote: text,
  symbol: text,
  side: oneOf('buy', 'sell'),
  client_order_id: optional(clientId),
};

export const spot: Contracts = {
  // Market orders always have amount and spending, limit orders always have note; unset ones are null. Conversions of coins are
  // such orders, too.
  'POST velkorSpotApiHost/order/': {
    tokens: 'Spot signed',
    body: oneOf(
      {
        type: 'market',
        ...newSpotOrder,
        amount: oneOf(baseAmount, null),
        spending: oneOf(quoteAmount, null),
      },
      { type: text, ...newSpotOrder, price: price, amount: baseAmount, note: oneOf(text, null) },
    ),
    response: { id: text, ...anyFields },
  },
  'GET velkorSpotApiHost/order/{id}/': {
    tokens: 'Spot signed',
    query: { symbol: text },
    response: spotOrder,
  },
  'DELETE velkorSpotApiHost/order/{id}/': { tokens: 'Spot signed', query: { symbol: text } },
  // from_id is always combined with direct=prev.
  'GET velkorSpotApiHost/open_orders/': {
    tokens: 'Spot signed',
    query: {
      symbol: optional(text),
      limit: optional(integer),
      from_id: optional(text),
      direct: optional(text),
      include_strategy: optional(boolean),
      strategy_id: optional(id),
    },
    response: listOf({ id: text, type: text, symbol: text, ...anyFields }),
  },
  'GET velkorSpotApiHost/closed_orders/': unchecked,
  // Converts between stablecoins only. All other conversions are orders.
  'POST velkorSpotApiHost/convert/': {
    tokens: 'Spot signed',
    body: {
      source_coin: text,
      target_coin: text,
      source_amount: coinAmount,
      client_order_id: optional(clientId),
    },
  },
  // strategy_id is the last one of the previous page.
  'GET velkorSpotApiHost/strategy_balance/': {
    tokens: 'Spot signed',
    query: { limit: integer, strategy_id: optional(id) },
    response: {
      strategies: optional(
        listOf({
          strategy_id: id,
          strategy_tag: id,
          balances: optional(
            listOf({ coin: text, free: signed(coinAmount), frozen: coinAmount, ...anyFields }),
          ),
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  // currencies has an entry for each coin, with free, used and total.
  'GET velkorSpotApiHost/balance/': {
    tokens: 'Spot signed',
    query: {},
    response: { currencies: optional(anyFields), ...anyFields },
  },
  'POST tradingBotApiHost/spot_lite/': {
    tokens: 'AccessAndSpot signed',
    body: { side: oneOf('BUY', 'SELL'), slippage: optional(fraction), ...anyFields },
    response: { hm_order_id: text, ...anyFields },
  },
  'GET tradingBotApiHost/spot_lite/recommend_slippage': {
    tokens: 'Access',
    query: { base: text, quote: text, side: oneOf('BUY', 'SELL') },
    response: { buy_slippage: fraction, sell_slippage: fraction, ...anyFields },
  },
  // "0" disables the limit.
  'POST tradingBotApiHost/spot_lite/edit_slippage': {
    tokens: 'AccessAndSpot',
    body: { hm_order_id: text, slippage: fraction, client_order_id: optional(clientId) },
  },
  'GET tradingBotApiHost/spot_lite/orders/{all_running|history}': { tokens: 'AccessAndSpot signed' },
  'POST tradingBotApiHost/spot_lite/{id}/cancel/': unchecked,
};

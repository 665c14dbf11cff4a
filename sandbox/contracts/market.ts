// Requests and responses of the real market data services.
// No real server has confirmed yet what is "assumed".

import { baseAmount, fraction, price, quoteAmount, signed, usd } from './amounts';
import { type Contracts, unchecked } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import { anyText, boolean, id, integer, numeric, text, textList, timestamp } from './values';

const subscribe = { action: 'subscribe', channel: text };

export const interval = {
  interval: oneOf('1m', '3m', '5m', '15m', '30m', '1h', '2h', '4h', '6h', '8h', '12h', '1d', '7d', '30d'),
};
const candle = {
  date: integer,
  ...allAssumed({ open: price, high: optional(price), low: optional(price) }),
  close: price,
  volume: assumed(optional(baseAmount)),
  ...anyFields,
};

const favourites = { base: text, quote: text, exchange: optional(text), ...anyFields };

// fiat, BTCValue and ETHValue are the price in dollars, BTC and ETH.
const ticker = {
  base: text,
  quote: text,
  market: text,
  price: price,
  fiat: numeric,
  change_percent: signed(fraction),
  full_name: text,
  BTCValue: numeric,
  ETHValue: numeric,
  volume: baseAmount,
  volume_to: quoteAmount,
  high: price,
  low: price,
  ...anyFields,
};

// Short names of streams, in this order: base, quote, price, price in USD, change, high, low, volumes in base and quote coin.
const tickerUpdate = {
  b: text,
  q: text,
  p: price,
  u: usd,
  c: signed(fraction),
  h: price,
  l: price,
  v: baseAmount,
  w: quoteAmount,
  ...anyFields,
};

export const market: Contracts = {
  // timestamp is the start of the day, in seconds.
  'POST quotation/symbol/open_price': {
    tokens: 'None',
    body: { symbols: listOf({ base: text, quote: text }), timestamp: integer },
    response: listOf({ base: text, quote: text, open: optional(price), ...anyFields }),
  },
  'POST quotation/symbol/full_name': { tokens: 'None', body: { symbols: textList } },
  'GET quotation/coin_encyclopedia': { tokens: 'None', query: { base: text } },
  'POST quotation/coin_encyclopedia/batch': unchecked,
  'GET quotation/meme/search_address': unchecked,

  'GET coinCapHost/coin_encyclopedia': { tokens: 'None', query: { base: text } },
  'GET coinCapHost/query_coin_market_cap_total_value': { tokens: 'None', query: {} },
  'GET coinCapHost/query_coin_market_cap_list': {
    tokens: 'None',
    query: { limit: integer },
    response: listOf(anyFields),
  },

  // start, end and date are in seconds.
  'GET klineHost/query_unite_candle_data': {
    tokens: 'None',
    query: {
      base: text,
      quote: text,
      market: text,
      ...interval,
      start: integer,
      end: integer,
      from: optional(oneOf('web', 'app')),
    },
    response: { history_price: optional(listOf(candle)) },
  },

  // mbq stands for market, base and quote.
  'POST tickerHost/get_tickers_index': {
    tokens: 'None',
    body: { mbq: listOf({ base: text, quote: text, market: text }) },
    response: listOf(ticker),
  },

  'GET reminderHost/remind/list/': {
    tokens: 'Access',
    query: {},
    response: listOf({
      id: id,
      ...allAssumed({
        base: text,
        quote: text,
        type: text,
        value: numeric,
        repeat: boolean,
        created_at: timestamp,
      }),
      ...anyFields,
    }),
  },
  // Prices are those of the traded pair. For coin-margined pairs, this is the inverse of the displayed price, so that rising and
  // falling are swapped.
  'POST reminderHost/remind/': { tokens: 'Access', body: anyFields },
  'DELETE reminderHost/remind/{id}/': { tokens: 'Access', query: {} },
  'GET reminderHost/remind/user_conf/': {
    tokens: 'Access',
    query: {},
    response: { push: assumed(boolean), email: assumed(boolean), ...anyFields },
  },
  'POST reminderHost/remind/user_conf/': { tokens: 'Access', body: anyFields },
  'POST reminderHost/remind/device/': unchecked,

  'GET collectSymbolHost/collect/list/': {
    tokens: 'Access',
    query: { need_meme: 1 },
    response: {
      list: optional(
        listOf({ base: text, quote: text, market: text, exchange: optional(text), ...anyFields }),
      ),
    },
  },
  'GET collectSymbolHost/meme/collect/list/': { tokens: 'Access', query: {} },
  'POST collectSymbolHost/collect/{add|cancel}/': { tokens: 'Access', body: { list: listOf(favourites) } },
  // list has the new order, del_list the pairs to remove. Both can be empty.
  'POST collectSymbolHost/collect/sort/': {
    tokens: 'Access',
    body: { list: listOf(favourites), del_list: listOf(favourites) },
  },
  // coin is a single object.
  'POST collectSymbolHost/collect/top/': {
    tokens: 'Access',
    body: { coin: { exchange: text, base: text, quote: text, ...anyFields } },
  },

  // {id} is the name in lower case, followed by "_3x.png".
  'GET iconHost/{coin|exchange}/{id}': { tokens: 'None', query: {} },

  // The app sends the pairs to subscribe to, and code 4000 before it disconnects.
  'SOCKET tickerSocket/ws/ticker': {
    tokens: 'None',
    query: {},
    appMessages: {
      mbq: optional(listOf({ base: text, quote: text, market: text })),
      code: optional(4000),
      msg: optional(text),
    },
    serverMessages: { data: optional(listOf(ticker)), ...anyFields },
  },
  'SOCKET tickerSocket/ws/ticker/market': {
    tokens: 'None',
    query: {},
    appMessages: { market: text },
    serverMessages: { data: listOf(ticker), ...anyFields },
  },

  // In the first message, data is an object with the action "since" and a nested list of past trades.
  'SOCKET webSocketHost/stream#trades.history': {
    tokens: 'None',
    query: {},
    appMessages: { ...subscribe, data: listOf({ exchange: text, base: text, quote: text }) },
    serverMessages: { data: anyFields, ...anyFields },
  },

  // Empty base and quote subscribe to all pairs of the market. Each message replaces the subscribed pairs. In responses, e is the
  // market, n the name of the coin, and tc the change since midnight at the UTC offset tz_offset, in seconds.
  'SOCKET webSocketHost/stream/v2#tickers.price': {
    tokens: 'None',
    query: {},
    appMessages: {
      ...subscribe,
      data: listOf({ market: text, base: anyText, quote: anyText, tz_offset: optional(integer) }),
    },
    serverMessages: {
      channel: text,
      data: listOf({ e: text, n: text, tc: optional(signed(fraction)), ...tickerUpdate }),
      ...anyFields,
    },
  },
  // In messages of order books ("order.book"), b and q are the base and quote coin.
  'SOCKET webSocketHost/stream/v2#{channel}': {
    tokens: 'None',
    query: {},
    appMessages: { action: text, channel: text, ...anyFields },
    serverMessages: { channel: text, ...anyFields },
  },

  // This host setting already includes the path. An empty object subscribes to all pairs of the market.
  'SOCKET webSocketHostV3#tickers.price': {
    tokens: 'None',
    query: {},
    appMessages: { ...subscribe, data: listOf({ base: optional(text), quote: optional(text) }) },
    serverMessages: { channel: text, data: listOf({ e: optional(text), ...tickerUpdate }), ...anyFields },
  },
  'SOCKET webSocketHostV3#{channel}': {
    tokens: 'None',
    query: {},
    appMessages: { action: text, channel: text, ...anyFields },
    serverMessages: { channel: text, ...anyFields },
  },
};

// Describes requests and responses of the real market data services.

import type { Rows } from './row';

// Accepted tokens (`[]`: any), request and response by path: see row.ts. The notation of fields.ts, in short: `a?` can be
// missing, `~a` isn't confirmed by a real server, `a:x|y` is one of these values, `a:x|x` always x, `a:Price|` can be empty, and
// `…` allows further fields. Sockets have the query, messages of the app, and messages of the server. Nothing is checked for
// 'assumed' paths.

const subscribe = 'action:subscribe|subscribe channel';

export const interval = 'interval:1m|3m|5m|15m|30m|1h|2h|4h|6h|8h|12h|1d|7d|30d';
const candle = 'date:count ~open:Price ~high?:Price ~low?:Price close:Price ~volume?:Base …';

const favourites = 'base quote exchange? …';

// fiat, BTCValue and ETHValue are the price in dollars, BTC and ETH.
const ticker =
  'base quote market price:Price fiat:figure change_percent:±Fraction full_name BTCValue:figure ETHValue:figure volume:Base ' +
  'volume_to:Quote high:Price low:Price …';

// Short names of streams, in this order: base, quote, price, price in USD, change, high, low, volumes in base and quote coin.
const tickerUpdate = 'b q p:Price u:Usd c:±Fraction h:Price l:Price v:Base w:Quote …';

export const market: Rows = {
  // timestamp is the start of the day, in seconds.
  'POST quotation/symbol/open_price': [
    'None',
    'symbols[base quote] timestamp:count',
    '[base quote open?:Price …]',
  ],
  'POST quotation/symbol/full_name': ['None', 'symbols:texts'],
  'GET quotation/coin_encyclopedia': ['None', 'base'],
  'POST quotation/coin_encyclopedia/batch': 'assumed',
  'GET quotation/meme/search_address': 'assumed',

  'GET coinCapHost/coin_encyclopedia': ['None', 'base'],
  'GET coinCapHost/query_coin_market_cap_total_value': ['None', ''],
  'GET coinCapHost/query_coin_market_cap_list': ['None', 'limit:count', '[…]'],

  // start, end and date are in seconds.
  'GET klineHost/query_unite_candle_data': [
    'None',
    `base quote market ${interval} start:count end:count from?:web|app`,
    `history_price?[${candle}]`,
  ],

  // mbq stands for market, base and quote.
  'POST tickerHost/get_tickers_index': ['None', 'mbq[base quote market]', `[${ticker}]`],

  'GET reminderHost/remind/list/': [
    'Access',
    '',
    '[id:id ~base ~quote ~type ~value:figure ~repeat:flag ~created_at:time …]',
  ],
  // Prices are those of the traded pair. For coin-margined pairs, this is the inverse of the displayed price, so that rising and
  // falling are swapped.
  'POST reminderHost/remind/': ['Access', '…'],
  'DELETE reminderHost/remind/{id}/': ['Access', ''],
  'GET reminderHost/remind/user_conf/': ['Access', '', '~push:flag ~email:flag …'],
  'POST reminderHost/remind/user_conf/': ['Access', '…'],
  'POST reminderHost/remind/device/': 'assumed',

  'GET collectSymbolHost/collect/list/': ['Access', 'need_meme:1|1', 'list?[base quote market exchange? …]'],
  'GET collectSymbolHost/meme/collect/list/': ['Access', ''],
  'POST collectSymbolHost/collect/{add|cancel}/': ['Access', `list[${favourites}]`],
  // list has the new order, del_list the pairs to remove. Both can be empty.
  'POST collectSymbolHost/collect/sort/': ['Access', `list[${favourites}] del_list[${favourites}]`],
  // coin is a single object.
  'POST collectSymbolHost/collect/top/': ['Access', 'coin{exchange base quote …}'],

  // {id} is the name in lower case, followed by "_3x.png".
  'GET iconHost/{coin|exchange}/{id}': ['None', ''],

  // The app sends the pairs to subscribe to, and code 4000 before it disconnects.
  'SOCKET tickerSocket/ws/ticker': [
    'None',
    '',
    'mbq?[base quote market] code?:4000|4000 msg?',
    `data?[${ticker}] …`,
  ],
  'SOCKET tickerSocket/ws/ticker/market': ['None', '', 'market', `data[${ticker}] …`],

  // In the first message, data is an object with the action "since" and a nested list of past trades.
  'SOCKET webSocketHost/stream#trades.history': [
    'None',
    '',
    `${subscribe} data[exchange base quote]`,
    'data{…} …',
  ],

  // Empty base and quote subscribe to all pairs of the market. Each message replaces the subscribed pairs. In responses, e is the
  // market, n the name of the coin, and tc the change since midnight at the UTC offset tz_offset, in seconds.
  'SOCKET webSocketHost/stream/v2#tickers.price': [
    'None',
    '',
    `${subscribe} data[market base:blank quote:blank tz_offset?:count]`,
    `channel data[e n tc?:±Fraction ${tickerUpdate}] …`,
  ],
  // In messages of order books ("order.book"), b and q are the base and quote coin.
  'SOCKET webSocketHost/stream/v2#{channel}': ['None', '', 'action channel …', 'channel …'],

  // This host setting already includes the path. An empty object subscribes to all pairs of the market.
  'SOCKET webSocketHostV3#tickers.price': [
    'None',
    '',
    `${subscribe} data[base? quote?]`,
    `channel data[e? ${tickerUpdate}] …`,
  ],
  'SOCKET webSocketHostV3#{channel}': ['None', '', 'action channel …', 'channel …'],
};

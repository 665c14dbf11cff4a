import type { Rows } from './row';

// A text written twice, as in 1|1, may be no other.
const subscribe = 'action:subscribe|subscribe channel';

export const interval = 'interval:1m|3m|5m|15m|30m|1h|2h|4h|6h|8h|12h|1d|7d|30d';
const candle = 'date:count ~open:Price ~high?:Price ~low?:Price close:Price ~volume?:Base …';

const favourites = 'base quote exchange? …';

const ticker =
  'base quote market price:Price fiat:figure change_percent:±Fraction full_name BTCValue:figure ETHValue:figure volume:Base ' +
  'volume_to:Quote high:Price low:Price …';

const pushed = 'b q p:Price u:Usd c:±Fraction h:Price l:Price v:Base w:Quote …';

export const market: Rows = {
  // timestamp counts seconds: the midnight with which the day begins.
  'POST quotation/symbol/open_price': [
    'None',
    'symbols[base quote] timestamp:count',
    '[base quote open?:Price …]',
  ],
  'POST quotation/symbol/full_name': ['None', 'symbols:texts'],
  'GET quotation/coin_encyclopedia': ['None', 'base'],
  'POST quotation/coin_encyclopedia/batch': 'chosen',
  'GET quotation/meme/search_address': 'chosen',

  'GET coinCapHost/coin_encyclopedia': ['None', 'base'],
  'GET coinCapHost/query_coin_market_cap_total_value': ['None', ''],
  'GET coinCapHost/query_coin_market_cap_list': ['None', 'limit:count', '[…]'],

  // start, end and date count seconds.
  'GET klineHost/query_unite_candle_data': [
    'None',
    `base quote market ${interval} start:count end:count from?:web|app`,
    `history_price?[${candle}]`,
  ],

  'POST tickerHost/get_tickers_index': ['None', 'mbq[base quote market]', `[${ticker}]`],

  'GET reminderHost/remind/list/': [
    'Access',
    '',
    '[id:id ~base ~quote ~type ~value:figure ~repeat:flag ~created_at:time …]',
  ],
  // A price is that of the pair as it trades: where coins are the margin, the inverse of what its user reads, and a rise is a
  // fall
  'POST reminderHost/remind/': ['Access', '…'],
  'DELETE reminderHost/remind/{id}/': ['Access', ''],
  'GET reminderHost/remind/user_conf/': ['Access', '', '~push:flag ~email:flag …'],
  'POST reminderHost/remind/user_conf/': ['Access', '…'],
  'POST reminderHost/remind/device/': 'chosen',

  'GET collectSymbolHost/collect/list/': ['Access', 'need_meme:1|1', 'list?[base quote market exchange? …]'],
  'GET collectSymbolHost/meme/collect/list/': ['Access', ''],
  'POST collectSymbolHost/collect/{add|cancel}/': ['Access', `list[${favourites}]`],
  // list is the new order, del_list what is removed; either may be empty.
  'POST collectSymbolHost/collect/sort/': ['Access', `list[${favourites}] del_list[${favourites}]`],
  // coin is one record: exchange, base and quote.
  'POST collectSymbolHost/collect/top/': ['Access', 'coin{exchange base quote …}'],

  // {id} is the name in lower case with "_3x.png" behind it.
  'GET iconHost/{coin|exchange}/{id}': ['None', ''],

  // The app says which pairs it wants, and takes its leave with code 4000.
  'SOCKET tickerSocket/ws/ticker': [
    'None',
    '',
    'mbq?[base quote market] code?:4000|4000 msg?',
    `data?[${ticker}] …`,
  ],
  'SOCKET tickerSocket/ws/ticker/market': ['None', '', 'market', `data[${ticker}] …`],

  // At first data is a record: action "since", and the list of past trades as its own data.
  'SOCKET webSocketHost/stream#trades.history': [
    'None',
    '',
    `${subscribe} data[exchange base quote]`,
    'data{…} …',
  ],

  // An empty base and quote stand for the whole market. Each message names all pairs that are wanted.
  'SOCKET webSocketHost/stream/v2#tickers.price': [
    'None',
    '',
    `${subscribe} data[market base:blank quote:blank tz_offset?:count]`,
    `channel data[e n tc?:±Fraction ${pushed}] …`,
  ],
  // Books ("order.book") name their pair by b and q.
  'SOCKET webSocketHost/stream/v2#{channel}': ['None', '', 'action channel …', 'channel …'],

  // This setting is the whole address. An empty record stands for the whole market.
  'SOCKET webSocketHostV3#tickers.price': [
    'None',
    '',
    `${subscribe} data[base? quote?]`,
    `channel data[e? ${pushed}] …`,
  ],
  'SOCKET webSocketHostV3#{channel}': ['None', '', 'action channel …', 'channel …'],
};

// Describes requests and responses of the real services for manual trading.

import { oneClick } from './newerBots';
import { assumedRow, type Rows } from './row';

// Accepted tokens (`[]`: any), request and response by path: see row.ts. 'assumed' as a whole row means that nothing is checked.
// `assumedRow` is checked, although no real server has confirmed its path and tokens yet.
// The notation of fields.ts, in short: `a?` can be missing, `~a` isn't confirmed by a real server yet, `a:x|y` is one of these
// values, `a:x|x` always x, `a:Price|` can be empty, `/` separates alternative forms, and `…` allows further fields. Units such
// as Price are in figures.ts: `±` allows negative values, `#` requires a number instead of a text. Other types, such as
// `blank` and `never`, are explained at `validators` in fields.ts: a `flag` is true or false, a `toggle` can also be 0 or 1.
// Sockets have the query (`tk` is the access token), messages of the app, and messages of the server.

/** Limit price that follows a level of the order book: for buy orders up to up_price, for sell orders down to down_price. */
const orderBookPrice =
  'tag?:bbo_chase_order_book_with_level|bbo_order_book_with_level bbo_param?:decimal bbo_same_side?:flag ' +
  '~up_price?:Price ~down_price?:Price';
/**
 * Either the value to spend or the amount, never both. Only limit orders have a price. ask1 and bid1 are the best prices of the
 * order book, if they are known. bzdata is data about the device.
 */
const newOrderOf = (account: string) =>
  [
    'spending:Quote type:MARKET|MARKET',
    `price:Price amount:Base type:LIMIT|POST ${orderBookPrice}`,
    'amount:Base type:MARKET|MARKET_QTY',
  ]
    .map(
      (form) =>
        `${form} ${account} symbol side:BUY|SELL confirmed_sensitive:true|true txn_id:blank ask1?:#Price bid1?:#Price ` +
        'bzdata? client_order_id?:ownId',
    )
    .join(' / ');
/** Orders of the futures account ("trader") always have position_side. For those of the spot account ("bot"), this is unknown. */
const newOrder =
  `${newOrderOf('accountType:trader|trader position_side:LONG|SHORT|BOTH')} / ` +
  newOrderOf('accountType:bot|bot position_side?:LONG|SHORT|BOTH');

/** Futures order in responses. It has qty instead of amount, which requests use. */
const futuresOrder =
  'id symbol ~side:BUY|SELL ~type ~position_side:LONG|SHORT|BOTH ~position_mode?:blank ~source?:blank ~trigger_type?:blank ' +
  '~price?:Price ~qty:Base amount?:never ~filled:Base ~average?:Price timestamp:ms ~last_trade_timestamp?:time ' +
  '~fee?{cost:±Coin currency} ~status …';
/** Orders of a position, with more fields that are certain. */
const orderOfPosition =
  'id symbol side:BUY|SELL type position_side:LONG|SHORT|BOTH position_mode?:blank source?:blank trigger_type?:blank ' +
  'price?:Price qty:Base amount?:never filled:Base average?:Price ~timestamp:ms last_trade_timestamp?:time ' +
  'fee?{cost:±Coin currency} …';
const openPosition =
  'position_id symbol position_side:LONG|SHORT isolated_mode created_time:time qty_liquidated?:±Base maint_price?:±Price ' +
  '~qty:±Base ~avg_price:±Price ~realized_pnl:±Quote maint_margin?:Quote';
/** Updates can omit all fields except the id. */
const positionUpdate = openPosition.replaceAll(/(?<= ~?)\w+(?=[ :])/g, '$&?');
/** Includes fields that depend on the whole account. */
const accountPosition =
  `${openPosition} ~leverage:Times ~init_margin:Quote ~isolated_margin?:Quote ~margin_rate:±Ratio ~value:±Quote ` +
  '~unrealized_pnl:±Quote ~unrealized_pnl_rate:±Ratio …';
// isTakeover means that the exchange has liquidated the position. Most other names are assumed.
const endedPosition =
  'position_id symbol ~position_side:LONG|SHORT ~isolated_mode ~created_time:time qty_liquidated?:±Base ~leverage:Times ' +
  '~qty:±Base ~avg_price:±Price ~close_avg_price:Price ~realized_pnl:±Quote isTakeover:flag position_flag?:never ' +
  'updated_time:time closed_time?:never amount_liquidated?:±Quote takeoverPrice?:Price summary?{liquidationFee?:Quote …} …';
// Exits have the id of the order, trigger or position that they close: trigger_order_id, trigger_trigger_id, trigger_position_id.
// Assumed: an exit of an order closes what this order has opened so far, never more, and no more than its own amount, if it has
// one. The first fill moves it to the position, where `amount` is the quantity that it closes now. While the order is open, an
// equal exit with a new trigger_id waits for the rest. The exits at the position still name the order. When one of them or a
// manual order closes a part, all exits close no more than what is left of the order, also those that wait for their limit price.
const trigger =
  'symbol type side:BUY|SELL position_side:LONG|SHORT|BOTH trigger_price?:Price|null trigger_price_type:LASTPRICE|MARKPRICE ' +
  'trigger_type:GREATER_EQUAL|LESS_EQUAL|TRAILING_UP_BACK|TRAILING_DOWN_REV price?:Price|null amount?:Base|null ' +
  'trigger_order_id?:id|null callback_type?:text|null callback_value?:Price|null activation_price?:Price|null ' +
  'trailing_peak?:Price|null ~timestamp:time ~close_time?:time|0';
const atTrigger = 'trigger_type:GREATER_EQUAL|LESS_EQUAL trigger_price:Price';
const trailing = 'trigger_type:TRAILING_UP_BACK|TRAILING_DOWN_REV type:CLOSE|CLOSE activation_price?:Price';
/** Triggers that close a whole position, or all that their order opens, have no amount. */
const newTrigger = [
  `type:CLOSE|CLOSE ${atTrigger}`,
  `type:LIMIT|LIMIT price:Price amount?:Base ${atTrigger}`,
  `type:MARKET_QTY|MARKET amount:Base ${atTrigger}`,
  `${trailing} callback_type:CALLBACK_RATE|CALLBACK_RATE callback_value:Fraction`,
  `${trailing} callback_type:CALLBACK_RANGE|CALLBACK_RANGE callback_value:Price`,
]
  .map(
    (form) =>
      `${form} accountType:trader|trader symbol side:BUY|SELL position_side:LONG|SHORT|BOTH ` +
      'trigger_price_type:LASTPRICE|MARKPRICE trigger_order_id?:id trigger_trigger_id?:id ' +
      '~trigger_position_id?:id client_order_id?:ownId txn_id?:blank',
  )
  .join(' / ');
const pageOf = (name: string, record: string) => `${name}?[${record}] next_page_cursor?:blank …`;

const exitOptions = 'amount?:Base slippage?:Fraction is_ai_slippage?:flag';
/** Rates are relative to the margin, amounts are profits. Both are negative for losses. */
const exit = [
  'mode:simple_rate|simple_rate details[value:±Fraction]',
  'mode:simple_amount|simple_amount details[value:±Quote]',
  'mode:simple_price|simple_price details[value:Price]',
  'mode:simple_trailing|simple_trailing trailing{draw_down:Fraction trigger_rate?:Fraction}',
]
  .map((form) => `${form} ${exitOptions}`)
  .join(' / ');
const exits = `profit?{${exit}} loss?{${exit}} version:v2|v2`;

const spotOrder =
  'id type symbol side:buy|sell price?:Price amount?:Base filled:Base cost?:Quote average?:Price fee?{cost:±Coin currency} status ' +
  'timestamp:time …';

const newSpotOrder = 'exchange base quote symbol side:buy|sell client_order_id?:ownId';

// Futures orders that are triggered at a line, which the user has drawn in the website's chart.
const trendState = 'prepare|waiting|running|triggered|canceling|canceled|rejected';
const trends =
  `items?[hm_order_id base quote side status:${trendState} strategy_status?:${trendState} monitor_price?:Price ` +
  'monitor_type?:LESS_EQUAL|GREATER_EQUAL monitor_ts?:ms triggered_price?:Price avg_price?:Price filled?:Base …] …';

export const trading: Rows = {
  // The token depends on accountType: Spot for bot, otherwise Trader. Orders always have X-Signature.
  'POST futureApiHostV2/apis/fapi/v2/order': [['Trader signed', 'Spot signed'], newOrder, 'id …'],
  // The token depends on accountType here, too. The last page has the cursor "0". A negative fee was paid by the user.
  'GET futureApiHostV2/trade/funding_fee': [
    ['Trader signed', 'Spot signed'],
    'accountType:bot|trader limit:count page_cursor? …',
    'fundings?[symbol timestamp:ms funding_coin funding_fee:±Coin …] next_page_cursor?:blank …',
  ],
  // end_time is the create_time of the last record on the previous page.
  'GET futureApiHostV2/trial/all_records': [
    'Trader signed',
    'limit:count end_time?:time …',
    'records?[create_time:time …] …',
  ],
  'GET futureApiHostV2/trial/used_details': [
    'Trader signed',
    'request_id:id limit:count page_cursor?',
    'events?[…] next_page_cursor?:blank …',
  ],
  'GET futureApiHostV2/smart_trigger/draw_line_order/opening': [
    'AccessAndTrader signed',
    'page_size:count',
    trends,
  ],
  'GET futureApiHostV2/smart_trigger/draw_line_order/closed': ['AccessAndTrader signed', '…', trends],
  'GET futureApiHostV2/smart_trigger/draw_line_order/{id}': ['AccessAndTrader signed', '', trends],
  'DELETE futureApiHostV2/smart_trigger/draw_line_order/': [
    'AccessAndTrader signed',
    'hm_order_id reason_by:blank',
  ],

  'POST futureApiHostV2/order/twap': assumedRow(
    [],
    'symbol type:MARKET_QTY|MARKET_QTY side:BUY|SELL qty:Base position_side:LONG|SHORT|BOTH ' +
      'accountType?:trader|trader confirmed_sensitive?:true|true txn_id?:blank amount?:Base client_order_id?:ownId',
    'id …',
  ),
  // orders can be missing if none was created.
  'POST futureApiHostV2/order/batch': assumedRow(
    [],
    'symbol orders[price:Price amount:Base side:BUY|SELL position_side:LONG|SHORT|BOTH ask1?:#Price bid1?:#Price txn_id?:blank ~client_order_id?:ownId] ' +
      'confirmed_sensitive:true|true txn_id?:blank client_order_id?:ownId',
    `orders?[${futuresOrder}] …`,
  ),
  'DELETE futureApiHostV2/order/{id}': 'assumed',
  'GET futureApiHostV2/orders/{active|history}': assumedRow([], '…', pageOf('orders', futuresOrder)),
  'POST futureApiHostV2/smart_trigger': assumedRow([], newTrigger),
  'DELETE futureApiHostV2/smart_trigger/{id}': assumedRow([], 'symbol accountType:trader|trader'),
  'GET futureApiHostV2/smart_trigger/{active|history}': assumedRow(
    [],
    '…',
    pageOf(
      'triggers',
      `trigger_id ${trigger} trigger_position_id?:id|null status:open|canceled|closed ` +
        'origin_order_state:WAITING|SUBMITTED|TRIGGERED|CANCELED|REJECTED …',
    ),
  ),
  // Only sent by the website, where lines are drawn.
  'POST futureApiHostV2/smart_trigger/draw_line_order/': 'assumed',
  'GET futureApiHostV2/account': assumedRow(
    [],
    '',
    `position_mode positions[${accountPosition}] balances[coin free:±Coin debts:±Coin unrealized_pnl:±Coin assets:±Coin ` +
      'available:±Coin …] quote_risks?[assets_margin_mode multi_maint_margin:Usdt multi_mode_equity:±Usdt …] …',
  ),
  'POST futureApiHostV2/account/margin': assumedRow([], 'client_id:time amount:Coin direction:in|out …'),
  'POST futureApiHostV2/account/{open|position_mode}': 'assumed',
  'GET futureApiHostV2/symbol_config': 'assumed',
  'POST futureApiHostV2/symbol_config/leverage': assumedRow([], 'symbol leverage:Times …'),
  'POST futureApiHostV2/symbol_config/isolated_mode': 'assumed',
  'GET futureApiHostV2/{leverage_config|tpsl_config|indexes}': 'assumed',
  'GET futureApiHostV2/positions/history': assumedRow([], '…', pageOf('positions', endedPosition)),
  // cashflows has an object for each position id: {items[type coins[coin amount]]}
  'GET futureApiHostV2/positions/cashflow_summary': assumedRow(
    [],
    'position_ids is_active:flag',
    'cashflows?{…} …',
  ),
  'GET futureApiHostV2/positions/{id}/orders': assumedRow([], '', `orders[${orderOfPosition}] …`),
  'GET futureApiHostV2/trade/cashflow': 'assumed',
  'GET futureApiHostV2/trial/balance': assumedRow(
    [],
    '',
    'balances?[coin trial_amount:Coin transferable:Coin …] …',
  ),

  // The path, seq and account_type are assumed. An update only contains the positions that have changed, without fields that
  // depend on the whole account: these are only part of the account's next response. A quantity of 0 means that the position is
  // closed.
  'SOCKET TRADE_ORDERS/stream#balance': [
    'None',
    'tk',
    undefined,
    `channel ~seq?:count data{~account_type:trader|trader positions?[${positionUpdate} leverage?:never init_margin?:never ` +
      'margin_rate?:never value?:never unrealized_pnl?:never unrealized_pnl_rate?:never …] … / ~account_type …} …',
  ],
  // Only futures orders have position_side.
  'SOCKET TRADE_ORDERS/stream#velkor_order': [
    'None',
    'tk',
    undefined,
    'channel ~seq?:count data{~position_side:LONG|SHORT|BOTH ~qty:Base amount?:never … / symbol …} …',
  ],
  // Whole bots, or their changed fields.
  'SOCKET TRADE_ORDERS/stream#hm_order': [
    'None',
    'tk',
    undefined,
    'channel ~seq?:count data{hm_order_id hm_order_type …} …',
  ],
  'SOCKET TRADE_ORDERS/stream#velkor_trigger': [
    'None',
    'tk',
    undefined,
    'channel ~seq?:count data{trigger_id status:open|canceled|closed …} …',
  ],
  'SOCKET TRADE_ORDERS/stream#{channel}': ['None', 'tk', undefined, 'channel ~seq?:count …'],

  // Market orders always have amount and spending, limit orders always have note; unset ones are null. Conversions of coins are
  // such orders, too.
  'POST velkorSpotApiHost/order/': [
    'Spot signed',
    `type:market|market ${newSpotOrder} amount:Base|null spending:Quote|null / ` +
      `type ${newSpotOrder} price:Price amount:Base note:text|null`,
    'id …',
  ],
  'GET velkorSpotApiHost/order/{id}/': ['Spot signed', 'symbol', spotOrder],
  'DELETE velkorSpotApiHost/order/{id}/': ['Spot signed', 'symbol'],
  // from_id is always combined with direct=prev.
  'GET velkorSpotApiHost/open_orders/': [
    'Spot signed',
    'symbol? limit?:count from_id? direct? include_strategy?:flag strategy_id?:id',
    '[id type symbol …]',
  ],
  'GET velkorSpotApiHost/closed_orders/': 'assumed',
  // Converts between stablecoins only. All other conversions are orders.
  'POST velkorSpotApiHost/convert/': [
    'Spot signed',
    'source_coin target_coin source_amount:Coin client_order_id?:ownId',
  ],
  // strategy_id is the last one of the previous page.
  'GET velkorSpotApiHost/strategy_balance/': [
    'Spot signed',
    'limit:count strategy_id?:id',
    'strategies?[strategy_id:id strategy_tag:id balances?[coin free:±Coin frozen:Coin …] …] …',
  ],
  // currencies has an entry for each coin, with free, used and total.
  'GET velkorSpotApiHost/balance/': ['Spot signed', '', 'currencies?{…} …'],

  'GET tradingBotApiHost/futures_lite/trade_history': [
    'AccessAndSpot',
    'base quote end_time?:ms',
    'results?[timestamp:ms side …] …',
  ],
  // 0 or negative: no liquidation price.
  'POST tradingBotApiHost/futures_lite/{id}/add_position_check/': [
    'AccessAndSpot',
    'hm_order_id …',
    'liquidate_price?:±Price …',
  ],
  'POST tradingBotApiHost/futures_lite/{id}/add_position/': [
    'AccessAndSpot',
    'hm_order_id quote_invest?:Quote slippage?:Fraction …',
  ],
  // quote_invest is the margin, reverse_margin an additional reserve. price and side refer to the traded pair.
  'POST tradingBotApiHost/futures_lite/': assumedRow(
    [],
    'quote hm_order_data{quote_invest:Quote ~reverse_margin?:Quote slippage?:Fraction ' +
      `tp_sl_params?:json{${exits}} ` +
      'portfolio[base leverage:Times side:BUY|SELL mode price?:Price| ~post_only?:true|true …] …} …',
  ),
  'GET tradingBotApiHost/futures_lite/recommend_slippage': assumedRow(
    [],
    'base quote trend:long|short',
    '~long_slippage:Fraction ~short_slippage:Fraction …',
  ),
  'GET tradingBotApiHost/futures_lite/{position_limit|stats|prop_trading}': 'assumed',
  'GET tradingBotApiHost/futures_lite/{id}/': [[], '', oneClick],
  'GET tradingBotApiHost/futures_lite/{id}/{position_records|tpsl_records|idle_funds}/': 'assumed',
  // "0" disables the limit. status is the current step: close or reduce_position. The names for opening and adding are unknown.
  'POST tradingBotApiHost/futures_lite/{id}/slippage/': [[], 'hm_order_id slippage:Fraction status'],
  'POST tradingBotApiHost/futures_lite/{id}/transfer/': assumedRow(
    [],
    'type direction:in|out coin amount:Coin …',
  ),
  'POST tradingBotApiHost/futures_lite/{id}/cancel/': assumedRow([], 'slippage?:Fraction …'),
  'POST tradingBotApiHost/futures_lite/{id}/tpsl/': assumedRow([], `tp_sl_params:json{${exits}} …`),
  'POST tradingBotApiHost/futures_lite/{id}/{add_tpsl|edit_tpsl}/': assumedRow(
    [],
    'conf_type:profit|loss mode value:Stop trigger_rate?:Fraction amount:Base slippage:Fraction …',
  ),
  'POST tradingBotApiHost/futures_lite/{id}/{note|liquidate|cancel_tpsl}/': 'assumed',
  'POST tradingBotApiHost/spot_lite/': [
    'AccessAndSpot signed',
    'side:BUY|SELL slippage?:Fraction …',
    'hm_order_id …',
  ],
  'GET tradingBotApiHost/spot_lite/recommend_slippage': [
    'Access',
    'base quote side:BUY|SELL',
    'buy_slippage:Fraction sell_slippage:Fraction …',
  ],
  // "0" disables the limit.
  'POST tradingBotApiHost/spot_lite/edit_slippage': [
    'AccessAndSpot',
    'hm_order_id slippage:Fraction client_order_id?:ownId',
  ],
  'GET tradingBotApiHost/spot_lite/orders/{all_running|history}': ['AccessAndSpot signed'],
  'POST tradingBotApiHost/spot_lite/{id}/cancel/': 'assumed',

  // tz_offset is in seconds, positive east of UTC.
  'GET balanceApiHostV2/trader_account/balances_stat': ['FullToken', 'tz_offset:count'],
  'GET balanceApiHostV2/trader_account/balances_history': [
    'FullToken',
    // started_ts and ended_ts are in milliseconds.
    'tz_offset:count started_ts:count ended_ts:count',
  ],
  // "vujzxy" stands for demo money.
  'POST balanceApiHostV2/trader_account/vujzxy/apply': ['FullToken', 'client_order_id?:ownId'],
  'GET balanceApiHostV2/trader_account/vujzxy/is_applied': ['FullToken', '', 'is_applied:flag …'],
  'GET balanceApiHostV2/trial_fund/': ['FullToken'],
  'POST balanceApiHostV2/trial_fund/apply': ['AccessAndSpot'],
  'GET balanceApiHostV2/trial_fund/reward_coupon/list': ['FullToken'],
  'GET balanceApiHostV2/trial_fund/reward_coupon/available_amount': ['FullToken', ''],
  'POST balanceApiHostV2/trial_fund/reward_coupon/redeem': ['FullToken'],
};

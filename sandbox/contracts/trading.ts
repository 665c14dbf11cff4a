import type { Rows } from './row';

/** A futures order always names position_side; whether a spot order does is open. */
const order =
  'accountType:bot|trader type symbol side position_side? confirmed_sensitive:flag txn_id:blank ' +
  'price?:decimal amount?:decimal spending?:decimal ask1?:number bid1?:number bzdata? client_order_id?:ownId …';

const spotOrder =
  'id type symbol side:buy|sell price?:any amount?:any filled:any cost?:any average?:any fee?:any status ' +
  'timestamp:any …';

const trendState = 'prepare|waiting|running|triggered|canceling|canceled|rejected';
const trends =
  `items?[hm_order_id base quote side status:${trendState} strategy_status?:${trendState} monitor_price?:any ` +
  'monitor_type?:LESS_EQUAL|GREATER_EQUAL monitor_ts?:ms triggered_price?:any avg_price?:any filled?:any …] …';

export const trading: Rows = {
  // The account chooses the token: Spot for bot, else Trader. Every order carries X-Signature.
  'POST futureApiHostV2/apis/fapi/v2/order': [['Trader signed', 'Spot signed'], order, 'id …'],
  // The account chooses the token here, too. A cursor of "0" ends the list; a fee below 0 was paid.
  'GET futureApiHostV2/trade/funding_fee': [
    ['Trader signed', 'Spot signed'],
    'accountType:bot|trader limit:count page_cursor? …',
    'fundings?[symbol timestamp:ms funding_coin funding_fee:decimal …] next_page_cursor?:blank …',
  ],
  // end_time is the create_time of the last record before.
  'GET futureApiHostV2/trial/all_records': [
    'Trader signed',
    'limit:count end_time?:any …',
    'records?[create_time:any …] …',
  ],
  'GET futureApiHostV2/trial/used_details': [
    'Trader signed',
    'request_id:any limit:count page_cursor?',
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

  'POST futureApiHostV2/order/{twap|batch}': 'chosen',
  'DELETE futureApiHostV2/order/{id}': 'chosen',
  'GET futureApiHostV2/orders/{active|history}': 'chosen',
  'POST futureApiHostV2/smart_trigger': 'chosen',
  'DELETE futureApiHostV2/smart_trigger/{id}': 'chosen',
  'GET futureApiHostV2/smart_trigger/{active|history}': 'chosen',
  // The web site's, where lines are drawn.
  'POST futureApiHostV2/smart_trigger/draw_line_order/': 'chosen',
  'GET futureApiHostV2/account': 'chosen',
  'POST futureApiHostV2/account/{open|position_mode|margin}': 'chosen',
  'GET futureApiHostV2/symbol_config': 'chosen',
  'POST futureApiHostV2/symbol_config/{leverage|isolated_mode}': 'chosen',
  'GET futureApiHostV2/{leverage_config|tpsl_config|indexes}': 'chosen',
  'GET futureApiHostV2/positions/{history|cashflow_summary}': 'chosen',
  'GET futureApiHostV2/positions/{id}/orders': 'chosen',
  'GET futureApiHostV2/trade/cashflow': 'chosen',
  'GET futureApiHostV2/trial/balance': 'chosen',

  // A market order sends amount and spending, null where not given; a limit order price, amount and note.
  'POST velkorSpotApiHost/order/': [
    'Spot signed',
    'exchange base quote symbol type side:buy|sell amount:any spending?:any price?:decimal note?:any ' +
      'client_order_id?:ownId',
    'id …',
  ],
  'GET velkorSpotApiHost/order/{id}/': ['Spot signed', 'symbol', spotOrder],
  'DELETE velkorSpotApiHost/order/{id}/': ['Spot signed', 'symbol'],
  // from_id goes together with direct, which is always prev.
  'GET velkorSpotApiHost/open_orders/': [
    'Spot signed',
    'symbol? limit?:count from_id? direct? include_strategy?:flag strategy_id?:any',
    '[id type symbol …]',
  ],
  'GET velkorSpotApiHost/closed_orders/': 'chosen',
  'POST velkorSpotApiHost/convert/': [
    'Spot signed',
    'source_coin target_coin source_amount:any client_order_id?:ownId',
  ],
  // strategy_id is that of the last record before.
  'GET velkorSpotApiHost/strategy_balance/': [
    'Spot signed',
    'limit:count strategy_id?:any',
    'strategies?[strategy_id:any strategy_tag:any balances?[coin free:any frozen:any …] …] …',
  ],
  // currencies holds free, used and total by coin.
  'GET velkorSpotApiHost/balance/': ['Spot signed', '', 'currencies?:any …'],

  'GET tradingBotApiHost/futures_lite/trade_history': [
    'AccessAndSpot',
    'base quote end_time?:ms',
    'results?[timestamp:ms side …] …',
  ],
  // A liquidate_price of 0 or below: no liquidation.
  'POST tradingBotApiHost/futures_lite/{id}/add_position_check/': [
    'AccessAndSpot',
    'hm_order_id …',
    'liquidate_price?:decimal …',
  ],
  'POST tradingBotApiHost/futures_lite/{id}/add_position/': ['AccessAndSpot', 'hm_order_id …'],
  'POST tradingBotApiHost/futures_lite/': 'chosen',
  'GET tradingBotApiHost/futures_lite/{position_limit|stats|prop_trading|recommend_slippage}': 'chosen',
  'GET tradingBotApiHost/futures_lite/{id}/': 'chosen',
  'GET tradingBotApiHost/futures_lite/{id}/{position_records|tpsl_records|idle_funds}/': 'chosen',
  'POST tradingBotApiHost/futures_lite/{id}/{note|slippage|transfer|cancel|liquidate}/': 'chosen',
  'POST tradingBotApiHost/futures_lite/{id}/{tpsl|add_tpsl|edit_tpsl|cancel_tpsl}/': 'chosen',
  'POST tradingBotApiHost/spot_lite/': ['AccessAndSpot signed', '…', 'hm_order_id …'],
  // Slippages are fractions: 0.005 is 0.5 %.
  'GET tradingBotApiHost/spot_lite/recommend_slippage': [
    'Access',
    'base quote side',
    'buy_slippage:decimal sell_slippage:decimal …',
  ],
  // "0" switches the limit off.
  'POST tradingBotApiHost/spot_lite/edit_slippage': [
    'AccessAndSpot',
    'hm_order_id slippage:decimal client_order_id?:ownId',
  ],
  'GET tradingBotApiHost/spot_lite/orders/{all_running|history}': ['AccessAndSpot signed'],
  'POST tradingBotApiHost/spot_lite/{id}/cancel/': 'chosen',

  // tz_offset counts seconds, east of UTC above 0.
  'GET balanceApiHostV2/trader_account/balances_stat': ['FullToken', 'tz_offset:count'],
  'GET balanceApiHostV2/trader_account/balances_history': [
    'FullToken',
    // in milliseconds
    'tz_offset:count started_ts:count ended_ts:count',
  ],
  'POST balanceApiHostV2/trader_account/vujzxy/apply': ['FullToken', 'client_order_id?:ownId'],
  'GET balanceApiHostV2/trader_account/vujzxy/is_applied': ['FullToken', '', 'is_applied:flag …'],
  'GET balanceApiHostV2/trial_fund/': ['FullToken'],
  'POST balanceApiHostV2/trial_fund/apply': ['AccessAndSpot'],
  'GET balanceApiHostV2/trial_fund/reward_coupon/list': ['FullToken'],
  'GET balanceApiHostV2/trial_fund/reward_coupon/available_amount': ['FullToken', ''],
  'POST balanceApiHostV2/trial_fund/reward_coupon/redeem': ['FullToken'],
};

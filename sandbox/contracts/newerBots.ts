import { buyingPlan, newGrid } from './olderBots';
import type { Rows } from './row';

const noted = '{grid_v5|copy_bot|future_grid_v4|future_hedge_grid|futures_martingale}';

const created = 'status:any hm_order_id? …';
const bot = 'hm_order_type hm_order_data:any base?:any quote?:any exchange?:any status create_time:ms …';
/** Margin that was taken out of a one-click position is told only where there was any. */
export const oneClick =
  'hm_order_type:futures_lite|futures_lite hm_order_id status hm_order_data{transfer_out?:some …} …';
const bots = `results?[${buyingPlan} / ${oneClick} / hm_order_id? ${bot}] next_page_token?:any …`;
const counters = 'exchange_open_orders_count:any placed_exchange_order_count:any';

const sellModel = 'TO_USDT|TO_QUOTE|NOT_SELL';
const closing = 'convert_into_earn_coin?:flag close_slippage?:any close_note?';
const transfer = 'type:profit|margin|investment|invest direction:in|out coin amount:decimal';
// error says why a transfer failed that was accepted at first
const transfers = 'results?[transfer_id:any status error?:any …] next_page_token?:any …';
const stopModels = 'loss_stop_sell_model?:TO_QUOTE|TO_USDT profit_stop_sell_model?:TO_QUOTE|TO_USDT';
const stop =
  'limit_price:limit|null type:stop-profit|stop-loss|condition value:limit direction?:number stop_type? ' +
  `stop_delay?:number ${stopModels}`;
const moving =
  'moving_indicator_type?:any moving_indicator_interval?:any moving_indicator_param?:any ' +
  'moving_trailing_up_param?:any';
const exchangeOrder =
  'exchange_order_id type base quote symbol timestamp:any status side:buy|sell price:any amount:any';

const trends = 'long|short|no_trend';
const leg =
  'base quote grid_type:arithmetic|geometric row:any top:decimal bottom:decimal quote_investment:decimal leverage:any …';

// How a level is measured: by a price of the market, by money, or by the return
const stopKind = 'stop_type:price|profit_amount|profit_ratio';

export const newerBots: Rows = {
  'POST tradingBotApiHost/grid_v5/': ['AccessAndSpot signed', newGrid, created],
  // Prices are real ones, also where coins are the margin: base is BTC.PERP then, and quote USD
  'POST tradingBotApiHost/future_grid_v4/': [
    'FullToken signed',
    `base quote top:decimal bottom:decimal row:any grid_type:arithmetic|geometric trend:${trends} leverage:any slippage?:share …`,
    created,
  ],
  'POST tradingBotApiHost/{futures_martingale|futures_smart_trade}/': ['FullToken signed', '…', created],
  // hm_order_id names a running hedge: what stands beside it is the grid that it gets, and no new bot begins
  'POST tradingBotApiHost/future_hedge_grid/': [
    'bare Access',
    `long?{${leg}} short?{${leg}} hm_order_id? extra_margin_amount?:limit …`,
    created,
  ],
  'POST tradingBotApiHost/copy_bot/': ['bare Access', '…', created],
  // long and short are the two grids' parameters, each with open_price as a text; one of them may be missing
  'POST tradingBotApiHost/future_hedge_grid/check/': [
    'Access',
    'long?{open_price:decimal …} short?{open_price:decimal …} copy_from?:any copy_type?:any …',
  ],

  // triggerPrice is where a grid waits to begin: its limits go by that price
  'POST tradingBotApiHost/future_grid_v4/trade_info/': [
    'None',
    'base quote top:decimal bottom:decimal row:any grid_type open_price?:decimal trend leverage:any ' +
      'quote_investment:decimal extra_margin?:flag extra_margin_amount?:decimal is_copy_bot?:flag ' +
      'is_hedging?:flag triggerPrice?:decimal cate_type?',
    'min_investment:any max_investment:any …',
  ],
  'POST tradingBotApiHost/future_hedge_grid/trade_info/': 'chosen',
  'POST tradingBotApiHost/{type}/check/': 'chosen',

  // Each direction to close has an entry {convert_into_earn_coin: true}; what is left out runs on
  'POST tradingBotApiHost/future_hedge_grid/{id}/cancel/': ['Access', 'long?:any short?:any close_note?'],
  'POST tradingBotApiHost/future_grid_v4/{id}/cancel/': [
    'Access',
    `close_sell_model?:${sellModel} immediate?:flag ${closing}`,
  ],
  'POST tradingBotApiHost/grid_v5/{id}/cancel/': [
    'Access',
    `hm_order_id close_sell_model:${sellModel} ${closing}`,
  ],
  'POST tradingBotApiHost/{copy_bot|futures_martingale}/{id}/cancel/': [
    'Access',
    `hm_order_id close_sell_model?:${sellModel} ${closing}`,
  ],
  'POST tradingBotApiHost/futures_smart_trade/{id}/liquidate/': [
    'FullToken',
    'mode:any price:any quantity:any',
  ],
  // Closes the open position, which round names, and the bot waits for its next signal
  'POST tradingBotApiHost/smart_copy/{id}/liquidate/': 'chosen',

  'POST tradingBotApiHost/future_hedge_grid/{id}/transfer/': [
    'Access',
    // the amount of a margin is a number
    'type:profit|margin direction:in|out coin amount:any',
  ],
  'POST tradingBotApiHost/copy_bot/{id}/transfer/': [
    'Access',
    'type:invest|profit direction coin amount:decimal',
    'transfer_id:any …',
  ],
  'POST tradingBotApiHost/futures_smart_trade/{id}/transfer/': ['FullToken', transfer, 'transfer_id:any …'],
  // Of a profit that leaves a locked grid its user gets 50 %, 30 % are given away, and 20 % are the exchange's
  'POST tradingBotApiHost/{grid_v5|future_grid_v4|futures_martingale}/{id}/transfer/': [
    'Access',
    transfer,
    'transfer_id:any …',
  ],
  'GET tradingBotApiHost/future_hedge_grid/{id}/transfer/': [
    'Access',
    'type? page_token?',
    'results[create_time:ms amount:any coin status error?:any long_amount?:any short_amount?:any …] ' +
      'next_page_token?:any …',
  ],
  'GET tradingBotApiHost/{grid_v5|future_grid_v4|futures_martingale}/{id}/transfer/': [
    'Access',
    'type? page_token?',
    transfers,
  ],
  'GET tradingBotApiHost/futures_smart_trade/{id}/transfer_history/': [
    'FullToken',
    'page_token? type?',
    transfers,
  ],
  'GET tradingBotApiHost/futures_smart_trade/{id}/idle_funds/': ['FullToken', ''],
  'POST tradingBotApiHost/future_grid_v4/{id}/margin_transfer_check/': [
    'Access',
    'type:any open_price:any extra_margin:any',
  ],
  'POST tradingBotApiHost/future_grid_v4/{id}/profit_transfer_check/': [
    'Access',
    'open_price:decimal profit:decimal',
    'max_amount:decimal …',
  ],
  'POST tradingBotApiHost/future_hedge_grid/{id}/margin_transfer_check/': [
    'Access',
    // type has the direction: nothing else could tell it
    'type:in|out extra_margin:decimal long_open_price?:decimal short_open_price?:decimal',
    'check_result:flag reason?:any max_amount?:any …',
  ],
  'POST tradingBotApiHost/future_hedge_grid/{id}/profit_transfer_check/': [
    'Access',
    'profit:decimal long_open_price:decimal short_open_price:decimal',
    'max_amount:any check_result:flag reason?:any long_estimate_liquidation_price_after?:any ' +
      'short_estimate_liquidation_price_after?:any …',
  ],
  'GET tradingBotApiHost/orders/extractable_profit/': [
    'Access',
    '',
    'records?[hm_order_id hm_order_type base quote symbol max_amount:any withdraw_currency ' +
      'share_ratio?:any …] …',
  ],
  'GET tradingBotApiHost/orders/grid_profit/': [
    'Access',
    'hm_order_types:blank',
    'results?[hm_order_id hm_order_type base quote hm_order_data:any …] …',
  ],
  'POST tradingBotApiHost/orders/grid_profit/': ['Access', 'order_list[…]'],

  // extra_margin only switches: the amount is extra_margin_amount. Prices are real ones, never 1/price
  'POST tradingBotApiHost/future_grid_v4/{id}/adjust_params/': [
    'Access',
    'type quote_investment:decimal extra_margin:flag open_price:blank adjust_params_sence? top?:decimal ' +
      'bottom?:decimal row?:any extra_margin_amount?:decimal is_recommend?:flag is_reinvest?:flag ' +
      'no_reset_investment?:flag condition?:any condition_direction?:any slippage?:any invest_coin?',
  ],
  // quote_invest is what is added, not the new total: "0" changes the range alone
  'POST tradingBotApiHost/grid_v5/{id}/adjust_params/': [
    'Access',
    'top:limit bottom:limit row:number quote_invest:decimal type',
  ],
  // The server looks away from the loss unless skip_loss_check is false
  'GET tradingBotApiHost/{type}/{id}/reduce_check/': ['Access', 'skip_loss_check:flag …', 'reason?:any …'],
  'POST tradingBotApiHost/{type}/{id}/reduce/': ['Access', 'skip_loss_check:flag …'],
  'POST tradingBotApiHost/grid_v5/{id}/profit_auto_reinvest/': ['Access', '…'],
  // Nothing in the body turns it off
  'POST tradingBotApiHost/grid_v5/{id}/moving_grid_option/': ['Access', moving, `${moving} …`],
  // All five, always: a price that is empty is none. Real prices: what a coin-margined grid shows as the upper one is
  // trigger_pause_price_down
  'POST tradingBotApiHost/future_grid_v4/{id}/pause/': [
    'Access',
    'stop_profit_enabled:flag stop_loss_enabled:flag is_pause_immediate:flag ' +
      'trigger_pause_price_up:limit|null trigger_pause_price_down:limit|null',
  ],
  'POST tradingBotApiHost/grid_v5/{id}/pause/': ['Access', ''],
  'POST tradingBotApiHost/{grid_v5|future_grid_v4}/{id}/resume/': ['Access', ''],
  // One of them at least
  'POST tradingBotApiHost/{type}/{id}/close_sell_model/': [
    'Access',
    `close_sell_model?:${sellModel} close_sell_model_profit_stop?:${sellModel} ` +
      `close_sell_model_loss_stop?:${sellModel}`,
  ],

  // An empty value clears the stop; direction is 1 or -1, stop_delay counts seconds. A profit ratio is percent here, as it was
  // typed: 12.5 is 12.5 %. There is no room for the price of a limit order: it closes at the market
  'POST tradingBotApiHost/future_hedge_grid/{id}/trigger_price/': [
    'Access',
    `list[trend:long|short|all type:stop-profit|stop-loss ${stopKind} value:limit direction:number stop_delay:number]`,
  ],
  // Here a profit ratio is a fraction: 0.125 is 12.5 %. Each entry is the whole stop, with limit_price null where it closes at
  // the market, and limit_high_price too for a grid without a trend. What only clears one says no more than its kind.
  // "condition" is the price that a waiting grid starts at: an empty one starts it now
  'POST tradingBotApiHost/future_grid_v4/{id}/trigger_price/': [
    'Access',
    'list[type:condition|condition value:limit direction?:number / ' +
      `stop_high_price:decimal limit_high_price:limit|null ${stop} / value:| type:stop-profit|stop-loss stop_type / ` +
      `${stop} limit_high_price?:limit|null]`,
  ],
  'POST tradingBotApiHost/grid_v5/{id}/trigger_price/': [
    'Access',
    `[type price:any direction?:number stop_type? stop_delay?:number stop_high_price?:decimal ${stopModels}]`,
  ],
  'POST tradingBotApiHost/futures_martingale/{id}/trigger_price/': [
    'Access',
    `[type price:any direction?:number stop_type? stop_delay?:any stop_high_price?:decimal ${stopModels}]`,
  ],
  'POST tradingBotApiHost/{type}/{id}/trigger_price/': ['Access', '…'],
  // Never adjust_params as a check: it invests
  'POST tradingBotApiHost/future_grid_v4/{id}/{adjust_params_check|leverage_check|pause_resume_check}/':
    'chosen',
  'POST tradingBotApiHost/{type}/{id}/{leverage|cancel_triggers|open_round|signal}/': 'chosen',
  'POST tradingBotApiHost/futures_martingale/{id}/margin_transfer_check/': 'chosen',

  [`POST tradingBotApiHost/${noted}/{id}/note/`]: ['Access', 'note:blank'],
  [`POST tradingBotApiHost/${noted}/{id}/customize_name/`]: ['Access', 'customize_name:blank'],
  'POST tradingBotApiHost/order_group/{id}/rename/': ['Access', '…'],
  'POST tradingBotApiHost/order_group/': 'chosen',
  'POST tradingBotApiHost/order_group/{id}/{update|dissolve|cancel}/': 'chosen',
  'POST tradingBotApiHost/smart_rebalance/recommend_slippage/': ['Access', '…'],
  // A fraction: 0.005 is 0.5 %
  'POST tradingBotApiHost/smart_rebalance/{id}/modify_slippage/': [
    'Access',
    'portfolio[base slippage?:decimal close_slippage?:decimal]',
  ],
  'POST tradingBotApiHost/{type}/{id}/modify_slippage/': 'chosen',

  // Lists of types are joined by commas. Dual investment bots are left out unless include_dual_auto asks for them, in the
  // counts, too
  'GET tradingBotApiHost/orders/': [
    ['Access', 'AccessAndSpot', 'AccessAndSpot signed'],
    'status?:running|finished hm_order_types? exchange? base? quote? page_token? copy_type? group_id? ' +
      'include_dual_auto?:true|true separate_grid_coin_margined?:true|true order_group_sub_types? exclude_order_types?',
    bots,
  ],
  // Gives a list of {hm_order_type, num} or, when signed, perhaps a record with the number quantity
  'GET tradingBotApiHost/orders/statistical/quantity/': [
    ['Access', 'AccessAndSpot signed'],
    'hm_order_types? order_group_sub_types? include_dual_auto?:true|true …',
  ],
  'GET tradingBotApiHost/orders/statistical/users/': 'chosen',
  'GET tradingBotApiHost/order_group/{id}/orders/': ['Access', 'status page_token?', bots],
  'GET tradingBotApiHost/order_group/{id}/': ['Access', '', bot],

  // annualized is a fraction: 0.15 is 15 %. pair_symbols stands once for each pair, as BTC|USDT
  'GET tradingBotApiHost/ai_strategy/': [
    'None',
    'pair_symbols:any',
    'ai_strategy_data_list?[base quote grid_ai_strategy?:any ' +
      'future_grid_ai_strategies?[options?[annualized?:any …] …] …] …',
  ],
  'GET tradingBotApiHost/grid_v5/ai_strategy/': [
    'None',
    'exchange base quote',
    'annualized:any high:any low:any grid_count:any strategy_id:any max_draw_down:any options?[…] …',
  ],
  'GET tradingBotApiHost/grid_v5/max_per_volume/': [
    'Access',
    'top:any bottom:any row:any base_amount?:any quote_amount?:any …',
    'per_volume:any …',
  ],
  'GET tradingBotApiHost/{future_grid_v4|futures_martingale|martingale}/ai_strategy/': 'chosen',
  'GET tradingBotApiHost/future_grid_v4/activity/': 'chosen',
  // Gives a record by pair (BTC_USDT), each with leverage_ratios
  'GET tradingBotApiHost/leverage_grid/pair_config': ['None', 'exchange'],
  'GET tradingBotApiHost/future_grid_v4/moving_indicator_params/': [
    'Access',
    'base quote leverage:any trend',
    'moving_indicator_type moving_indicator_interval moving_indicator_param:any ' +
      'moving_trailing_up_param:any …',
  ],
  // share_ratio is a fraction
  'GET tradingBotApiHost/{type}/recommend/moon_strategy/': [
    'None',
    'quote base leverage?:any trend?',
    'share_ratio:any …',
  ],

  'GET tradingBotApiHost/future_grid_v4/{id}/invitations/': [
    'Access',
    'limit:count page_token?',
    // amount, in USDT, is what somebody has put in; total and total_amount count all pages.
    'results?[nickname?:blank head_path?:blank amount?:decimal create_time?:ms …] next_page_token?:any ' +
      'total?:count total_amount?:decimal …',
  ],
  'GET tradingBotApiHost/smart_copy/{id}/period_shared_profit_records/': [
    'Access',
    'page_token?:any limit?:any',
  ],
  'GET tradingBotApiHost/{type}/{id}/invest_only_check/': ['Access', '', '~invite_only:flag …'],
  'GET tradingBotApiHost/{type}/{id}/open_exchange_orders/': [
    'Access',
    'trend?',
    `[${exchangeOrder} filled?:any cost?:any last_trade_timestamp?:any tag?:any …]`,
  ],
  'GET tradingBotApiHost/{type}/{id}/paired_exchange_orders/': [
    'Access',
    'page_token? limit?:count only_paired?:flag trend?',
  ],
  'GET tradingBotApiHost/{type}/{id}/closed_exchange_orders/': [
    'Access',
    'tag',
    `results[${exchangeOrder} lastTradeTimestamp:ms|null exchange:any filled:any cost:any average:any fee:any fee_coin:any ` +
      'fee_in_quote:any fee_refund_in_quote?:any …] …',
  ],
  // Gives the points or a record that holds them as results; their timestamp counts milliseconds
  'GET tradingBotApiHost/{type}/{id}/history_chart/': ['Access', 'period?:any'],
  'GET tradingBotApiHost/{type}/{id}/overview/': ['Access', 'period:any'],
  'GET tradingBotApiHost/future_hedge_grid/{id}/adjust_record_list/': ['Access', 'limit?:count page_token?'],
  'GET tradingBotApiHost/{future_grid_v4|futures_martingale}/{id}/adjust_record_list/': [
    'Access',
    'limit?:count page_token?',
    'results?[type status create_time:ms …] next_page_token?:any …',
  ],
  'GET tradingBotApiHost/{type}/{id}/adjust_record_list/': [
    'Access',
    'page_token?',
    'results?[type …] next_page_token?:any …',
  ],
  'GET tradingBotApiHost/grid_v5/{id}/reinvest_list/': ['Access', 'page_token?', 'results?[…] …'],
  // Gives records of create_time in milliseconds and amount
  'GET tradingBotApiHost/{type}/{id}/share_settled_profits/': ['Access', '…'],
  'GET tradingBotApiHost/{type}/{id}/{followers|operation_list}/': ['Access', '…'],
  // The addresses of these are settled nowhere, their fields are
  'GET tradingBotApiHost/{type}/{id}/daily_profit/': [
    'Access',
    'limit?:count page_token?',
    'records?[…] next_page_token?:any …',
  ],
  // api is spelled so
  'GET tradingBotApiHost/{gridV4|grid_v5}/{id}/daily_profit_detail/': [
    'Access',
    'day_ts:ms coin? limit?:count page_token?',
    'profit:any api:any count:any timestamp:any coin:any records?[…] next_page_token?:any …',
  ],
  'GET tradingBotApiHost/enhanced_aip/{id}/daily_profit_detail/': [
    'Access',
    'day_ts:ms coin?',
    'records?[staking_profit:any timestamp:ms coin …] …',
  ],
  'GET tradingBotApiHost/{type}/{id}/daily_profit_detail/': 'chosen',
  'GET tradingBotApiHost/{type}/{id}/signal_history/': [
    'Access',
    'base? limit?:count page_token?',
    'symbols?[base …] signals?[…] next_page_token?:any …',
  ],
  'GET tradingBotApiHost/{type}/{id}/{rounds|incomes}/': 'chosen',
  'GET tradingBotApiHost/copy_bot/{id}/transfer/': 'chosen',

  'POST tradingBotApiHost/futures_lite/{id}/{action}/': 'chosen',
  'GET tradingBotApiHost/futures_lite/{path}': 'chosen',
  'GET tradingBotApiHost/futures_lite/{id}/{list}/': 'chosen',

  'GET tradingBotApiHost/futures_smart_trade/{id}/': ['FullToken', '', `hm_order_id ${bot}`],
  'GET tradingBotApiHost/{copy_bot|future_hedge_grid}/{id}/': ['Access', '', `hm_order_id ${bot}`],
  'GET tradingBotApiHost/{grid_v5|future_grid_v4|futures_martingale}/{id}/': [
    'Access',
    '',
    `hm_order_id ${counters} ${bot}`,
  ],
};

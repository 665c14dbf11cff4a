// Describes requests and responses of the real services for newer bots.

import { buyingPlan, changedStop, moving, newGrid, newStops } from './olderBots';
import { assumedRow, type Rows } from './row';

// Accepted tokens (a list: any of them, "bare": without "Bearer "), request and response by path: see row.ts. Fields, in short:
// `a?` can be missing, `~a` is assumed, `a:x|x` always x, `a:Price|` can be empty, `a:Price||null` also null, `#` is a number,
// `±` can be negative, `-` is never positive, `…` allows others, `/` means "or". The first matching path applies, so rows with
// `{type}` come after those for a single type. Nothing is checked for paths that are only 'assumed', as no real server has
// confirmed them yet.

const typesWithNotes = '{grid_v5|copy_bot|future_grid_v4|future_hedge_grid|futures_martingale}';

const creationResponse = 'status hm_order_id? …';
const bot = 'hm_order_type hm_order_data{…} base?:blank quote?:blank exchange?:blank status create_time:ms …';
/** A one-click position, which is listed as a bot. transfer_out is missing if no margin was removed. */
export const oneClick =
  'hm_order_type:futures_lite|futures_lite hm_order_id status hm_order_data{transfer_out?:Coin …} …';
const bots = `results?[${buyingPlan} / ${oneClick} / hm_order_id? ${bot}] next_page_token?:cursor …`;
// The placed orders include the open ones.
const orderCounts = 'exchange_open_orders_count:figure placed_exchange_order_count:figure';

const sellModel = 'TO_USDT|TO_QUOTE|NOT_SELL';
const closingOptions = 'convert_into_earn_coin?:flag close_slippage?:Fraction close_note?';
const transfer = 'type:profit|margin|investment direction:in|out coin amount:Coin';
// error is the reason for which an accepted transfer failed later.
const transfers =
  'results?[transfer_id:id status error?:blank create_time:time amount:±Coin coin ~type? ~direction?:in|out …] ' +
  'next_page_token?:cursor …';
const stopModels = 'loss_stop_sell_model?:TO_QUOTE|TO_USDT profit_stop_sell_model?:TO_QUOTE|TO_USDT';
const stop =
  'limit_price:Price||null type:stop-profit|stop-loss|condition value:Stop| direction?:direction stop_type? ' +
  `stop_delay?:number ${stopModels}`;
const exchangeOrder =
  'exchange_order_id type base quote symbol timestamp:time status side:buy|sell price:Price amount:Base';

const trends = 'long|short|no_trend';
const hedgedGrid =
  'base quote grid_type:arithmetic|geometric row:count top:Price bottom:Price leverage:Times|#Times ' +
  'trend?:long|short condition?:Price| condition_direction?:direction|';

/** Settings of a whole hedge grid. Both directions share its stops. hm_order_id adds a direction to a running hedge. */
const hedgeSettings =
  'hm_order_id? extra_margin_amount?:Quote| loss_stop?:Stop| loss_stop_type? loss_stop_delay?:figure ' +
  'profit_stop?:Stop| profit_stop_type? profit_stop_delay?:figure copy_from? copy_type? customize_name? note?:blank ~type? ~base? ~quote? ~source?';
const closed = '{convert_into_earn_coin:true|true}';
const adjustment =
  'quote_investment:Quote extra_margin:flag open_price:Price| adjust_params_sence?:reinvest|reinvest slippage?:Fraction| ' +
  'invest_coin?';

// Stops by price, profit amount or return.
const stopKind = 'stop_type:price|profit_amount|profit_ratio';

export const newerBots: Rows = {
  'POST tradingBotApiHost/grid_v5/': ['AccessAndSpot signed', newGrid, creationResponse],
  // Prices are those of the traded pair. For coin-margined grids, this is USDT.PERP/BTC, traded at 1 ÷ the displayed price.
  'POST tradingBotApiHost/future_grid_v4/': [
    'FullToken signed',
    `base quote top:Price bottom:Price row:count grid_type:arithmetic|geometric trend:${trends} leverage:Times ` +
      `moving_indicator_type?:sma|sma moving_indicator_interval?:1m|1m slippage?:Fraction| ${newStops} …`,
    creationResponse,
  ],
  'POST tradingBotApiHost/{futures_martingale|futures_smart_trade}/': [
    'FullToken signed',
    `${newStops} …`,
    creationResponse,
  ],
  // With hm_order_id, the grid is added to a running hedge instead of creating a bot.
  'POST tradingBotApiHost/future_hedge_grid/': [
    'bare Access',
    `long{${hedgedGrid} quote_investment:Quote} short?{${hedgedGrid} quote_investment:Quote} ${hedgeSettings} / short{${hedgedGrid} quote_investment:Quote} ${hedgeSettings}`,
    creationResponse,
  ],
  'POST tradingBotApiHost/copy_bot/': ['bare Access', '…', creationResponse],
  // long and short are the parameters of the two grids. One of them can be missing.
  'POST tradingBotApiHost/future_hedge_grid/check/': [
    'Access',
    `long{open_price:Price quote_investment?:Quote| ${hedgedGrid}} short?{open_price:Price quote_investment?:Quote| ${hedgedGrid}} ${hedgeSettings} / ` +
      `short{open_price:Price quote_investment?:Quote| ${hedgedGrid}} ${hedgeSettings} / ` +
      // Assumed: the request that the exchange has prepared for a copy. It lacks the grids if they are hidden.
      'copy_from copy_type quote_investment:Quote …',
  ],

  // triggerPrice is the start price, for which the limits are calculated.
  'POST tradingBotApiHost/future_grid_v4/trade_info/': [
    'None',
    'base quote top:Price bottom:Price row:figure grid_type open_price?:Price trend leverage:Times ' +
      'quote_investment:Quote extra_margin?:flag extra_margin_amount?:Quote is_copy_bot?:flag ' +
      'is_hedging?:flag triggerPrice?:Price cate_type?',
    'min_investment:Quote max_investment:Quote …',
  ],
  'POST tradingBotApiHost/future_hedge_grid/trade_info/': 'assumed',
  'POST tradingBotApiHost/{type}/check/': 'assumed',

  // Contains the directions to close, each with {convert_into_earn_coin: true}. The others continue.
  'POST tradingBotApiHost/future_hedge_grid/{id}/cancel/': [
    'Access',
    `long${closed} short?${closed} close_note? / short${closed} close_note?`,
  ],
  'POST tradingBotApiHost/future_grid_v4/{id}/cancel/': [
    'Access',
    `close_sell_model?:${sellModel} immediate?:flag ${closingOptions}`,
  ],
  'POST tradingBotApiHost/grid_v5/{id}/cancel/': [
    'Access',
    `hm_order_id close_sell_model:${sellModel} ${closingOptions}`,
  ],
  'POST tradingBotApiHost/{copy_bot|futures_martingale}/{id}/cancel/': [
    'Access',
    `hm_order_id close_sell_model?:${sellModel} ${closingOptions}`,
  ],
  'POST tradingBotApiHost/futures_smart_trade/{id}/liquidate/': [
    'FullToken',
    'mode price:Price||null quantity:Base',
  ],
  // Closes the position of the given round. The bot then waits for its next signal.
  'POST tradingBotApiHost/smart_copy/{id}/liquidate/': 'assumed',

  'POST tradingBotApiHost/future_hedge_grid/{id}/transfer/': [
    'Access',
    'type:margin|margin direction:in|out coin amount:#Quote / type:profit|profit direction:out|out coin amount:Quote',
  ],
  // Only copy bots call their investment "invest".
  'POST tradingBotApiHost/copy_bot/{id}/transfer/': [
    'Access',
    'type:invest|profit direction:in|out coin amount:Quote',
    'transfer_id:id …',
  ],
  'POST tradingBotApiHost/futures_smart_trade/{id}/transfer/': ['FullToken', transfer, 'transfer_id:id …'],
  // Locked grids keep their funds for a fixed time. Of their withdrawn profit, 50% go to the user, 30% to charity, and 20% to the
  // exchange.
  'POST tradingBotApiHost/{grid_v5|future_grid_v4|futures_martingale}/{id}/transfer/': [
    'Access',
    transfer,
    'transfer_id:id …',
  ],
  'GET tradingBotApiHost/future_hedge_grid/{id}/transfer/': [
    'Access',
    'type? page_token?',
    'results[transfer_id?:id create_time:ms amount:±Coin coin status error?:blank long_amount?:±Coin ' +
      'short_amount?:±Coin ~type? ~direction?:in|out …] ' +
      'next_page_token?:cursor …',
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
    '~type:in|out open_price:Price extra_margin:Quote',
  ],
  'POST tradingBotApiHost/future_grid_v4/{id}/profit_transfer_check/': [
    'Access',
    'open_price:Price profit:Quote',
    'max_amount:±Quote ~check_result?:flag ~reason?:blank …',
  ],
  'POST tradingBotApiHost/future_hedge_grid/{id}/margin_transfer_check/': [
    'Access',
    // type is the direction.
    'type:in|out extra_margin:Quote long_open_price?:Price short_open_price?:Price',
    '~check_result:flag ~reason?:blank ~max_amount?:±Quote ~long_estimate_liquidation_price_after?:±Price ' +
      '~short_estimate_liquidation_price_after?:±Price …',
  ],
  'POST tradingBotApiHost/future_hedge_grid/{id}/profit_transfer_check/': [
    'Access',
    'profit:Quote long_open_price:Price short_open_price:Price',
    'max_amount:±Quote check_result:flag reason?:blank long_estimate_liquidation_price_after?:±Price ' +
      'short_estimate_liquidation_price_after?:±Price …',
  ],
  // share_ratio is the leader's part of max_amount.
  'GET tradingBotApiHost/orders/extractable_profit/': [
    'Access',
    '',
    'records?[hm_order_id hm_order_type base quote symbol max_amount:±Quote withdraw_currency ' +
      'share_ratio?:Fraction …] …',
  ],
  'GET tradingBotApiHost/orders/grid_profit/': [
    'Access',
    'hm_order_types:blank',
    'results?[hm_order_id hm_order_type base quote hm_order_data{grid_profit:±Quote …} …] …',
  ],
  // Withdraws the profit of the listed grids.
  'POST tradingBotApiHost/orders/grid_profit/': ['Access', 'order_list[…]'],

  // extra_margin only enables the amount in extra_margin_amount. Prices are those of the traded pair.
  'POST tradingBotApiHost/future_grid_v4/{id}/adjust_params/': [
    'Access',
    `type:adjust_params|adjust_params ${adjustment} top?:Price bottom?:Price row?:count ` +
      'extra_margin_amount?:Quote is_recommend?:flag is_reinvest:flag no_reset_investment?:true|true / ' +
      `type:invest_in_trigger|invest_in_trigger ${adjustment} condition:Price condition_direction:direction`,
  ],
  // quote_invest is the amount to add, not the new total. "0" only changes the range.
  'POST tradingBotApiHost/grid_v5/{id}/adjust_params/': [
    'Access',
    'top:Price| bottom:Price| row:number quote_invest:Quote type',
  ],
  // Losses are only checked if skip_loss_check is false.
  'GET tradingBotApiHost/{type}/{id}/reduce_check/': [
    'Access',
    'skip_loss_check:flag …',
    'reason?:blank ~check_result?:flag ~max_amount?:±Quote ~estimate_investment?:±Quote ~estimate_pnl?:±Quote ' +
      '~estimate_return?:±Ratio …',
  ],
  'POST tradingBotApiHost/{type}/{id}/reduce/': ['Access', 'skip_loss_check:flag …'],
  'POST tradingBotApiHost/grid_v5/{id}/profit_auto_reinvest/': ['Access', '…'],
  // An empty body disables it.
  'POST tradingBotApiHost/grid_v5/{id}/moving_grid_option/': ['Access', `${moving} / `, `${moving} …`],
  // Assumed: a stop that is set during the pause applies to it, also if stops are disabled.
  // All five fields are required, with empty prices for unset ones. As prices are those of the traded pair, the upper price that
  // a coin-margined grid displays is trigger_pause_price_down.
  'POST tradingBotApiHost/future_grid_v4/{id}/pause/': [
    'Access',
    'stop_profit_enabled:flag stop_loss_enabled:flag is_pause_immediate:flag ' +
      'trigger_pause_price_up:Price||null trigger_pause_price_down:Price||null',
  ],
  // Assumed: the stops of spot grids always apply to the pause.
  'POST tradingBotApiHost/grid_v5/{id}/pause/': ['Access', ''],
  'POST tradingBotApiHost/{grid_v5|future_grid_v4}/{id}/resume/': ['Access', ''],
  // At least one of the fields is required.
  'POST tradingBotApiHost/{type}/{id}/close_sell_model/': [
    'Access',
    `close_sell_model?:${sellModel} close_sell_model_profit_stop?:${sellModel} ` +
      `close_sell_model_loss_stop?:${sellModel}`,
  ],

  // An empty value removes the stop. stop_delay is in seconds. Limit prices are not supported: stops close at market price.
  'POST tradingBotApiHost/future_hedge_grid/{id}/trigger_price/': [
    'Access',
    `list[trend:long|short|all type:stop-profit|stop-loss ${stopKind} value:Stop| direction:direction stop_delay:number]`,
  ],
  // Assumed: a grid whose reached stop waits for its limit price opens nothing any more.
  // Also for all other bots: stop_delay counts without a break while the stop is reached, also if the bot changes meanwhile. Stops by
  // profit include what was paid out since the last reinvestment. Copies get the leader's stop by amount as a ratio.
  // stop_high_price is the upper stop-loss price of neutral grids. An empty value removes a stop. If its limit price is null, the
  // grid closes at market price. "condition" is the start price of a waiting grid; an empty one starts it immediately.
  'POST tradingBotApiHost/future_grid_v4/{id}/trigger_price/': [
    'Access',
    'list[type:condition|condition value:Price| direction?:direction / ' +
      `stop_high_price:Price| limit_high_price:Price||null ${stop} / value:| stop_high_price?:| type:stop-profit|stop-loss stop_type / ` +
      `${stop} limit_high_price?:Price||null]`,
  ],
  'POST tradingBotApiHost/grid_v5/{id}/trigger_price/': [
    'Access',
    `[${changedStop} stop_delay?:number stop_high_price?:Price ${stopModels}]`,
  ],
  'POST tradingBotApiHost/futures_martingale/{id}/trigger_price/': [
    'Access',
    `[${changedStop} stop_delay?:figure stop_high_price?:Price ${stopModels}]`,
  ],
  // A copy only has stops by profit amount.
  // Starts further running strategies of the leader in a copy.
  'POST tradingBotApiHost/copy_bot/{id}/sync_strategies/': assumedRow('Access', 'sub_order_ids:texts …'),
  'POST tradingBotApiHost/copy_bot/{id}/trigger_price/': [
    'Access',
    'list[type:stop-loss|stop-loss stop_type:profit_amount|profit_amount value:-Quote| … / ' +
      'type:stop-profit|stop-profit stop_type:profit_amount|profit_amount value:Quote| …]',
  ],
  'POST tradingBotApiHost/{type}/{id}/trigger_price/': ['Access', '…'],
  // adjust_params itself can't be used as a preview: it invests immediately.
  'POST tradingBotApiHost/future_grid_v4/{id}/{adjust_params_check|leverage_check|pause_resume_check}/':
    'assumed',
  'POST tradingBotApiHost/{type}/{id}/{leverage|cancel_triggers|open_round|signal}/': 'assumed',
  'POST tradingBotApiHost/futures_martingale/{id}/margin_transfer_check/': 'assumed',

  [`POST tradingBotApiHost/${typesWithNotes}/{id}/note/`]: ['Access', 'note:blank'],
  [`POST tradingBotApiHost/${typesWithNotes}/{id}/customize_name/`]: ['Access', 'customize_name:blank'],
  'POST tradingBotApiHost/order_group/{id}/rename/': ['Access', '…'],
  'POST tradingBotApiHost/order_group/': 'assumed',
  'POST tradingBotApiHost/order_group/{id}/{update|dissolve|cancel}/': 'assumed',
  'POST tradingBotApiHost/smart_rebalance/recommend_slippage/': ['Access', '…'],
  'POST tradingBotApiHost/smart_rebalance/{id}/modify_slippage/': [
    'Access',
    'portfolio[base slippage?:Fraction close_slippage?:Fraction]',
  ],
  'POST tradingBotApiHost/{type}/{id}/modify_slippage/': 'assumed',

  // Types are separated by commas. Lists and counts only include dual investment bots with include_dual_auto.
  'GET tradingBotApiHost/orders/': [
    ['Access', 'AccessAndSpot', 'AccessAndSpot signed'],
    'status?:running|finished hm_order_types? exchange? base? quote? page_token? copy_type? group_id? ' +
      'include_dual_auto?:true|true separate_grid_coin_margined?:true|true order_group_sub_types? exclude_order_types?',
    bots,
  ],
  // Returns a list of {hm_order_type, num}. Signed requests may return an object with the number quantity instead.
  'GET tradingBotApiHost/orders/statistical/quantity/': [
    ['Access', 'AccessAndSpot signed'],
    'hm_order_types? order_group_sub_types? include_dual_auto?:true|true …',
  ],
  'GET tradingBotApiHost/orders/statistical/users/': 'assumed',
  'GET tradingBotApiHost/order_group/{id}/orders/': ['Access', 'status page_token?', bots],
  'GET tradingBotApiHost/order_group/{id}/': ['Access', '', bot],

  // pair_symbols is repeated for each pair, such as BTC|USDT.
  'GET tradingBotApiHost/ai_strategy/': [
    'None',
    'pair_symbols:text|texts',
    'ai_strategy_data_list?[base quote grid_ai_strategy?{…} ' +
      'future_grid_ai_strategies?[options?[annualized?:±Ratio …] …] …] …',
  ],
  'GET tradingBotApiHost/grid_v5/ai_strategy/': [
    'None',
    'exchange base quote',
    'annualized:±Ratio high:Price low:Price grid_count:figure strategy_id:id max_draw_down:Fraction options?[…] …',
  ],
  'GET tradingBotApiHost/grid_v5/max_per_volume/': [
    'Access',
    'top:Price bottom:Price row:figure base_amount?:Base quote_amount?:Quote …',
    'per_volume:Base …',
  ],
  'GET tradingBotApiHost/{future_grid_v4|futures_martingale|martingale}/ai_strategy/': 'assumed',
  'GET tradingBotApiHost/future_grid_v4/recommend/ai_strategy/': assumedRow(
    'None',
    'quote_investment:Usdt limit?:count',
    '[base quote trend strategy_id? leverage:Times low:Price high:Price grid_count:figure annualized?:±Fraction …]',
  ),
  'GET tradingBotApiHost/future_grid_v4/activity/': 'assumed',
  // Amount that can still be invested in the arbitrage of a coin.
  'GET tradingBotApiHost/fsa/remain_invest/': assumedRow('Access', 'base quote', 'remain_invest?:Quote …'),
  // Plan that protects arbitrage bots. The server explains it.
  'GET tradingBotApiHost/fsa/risk_plan/': assumedRow(
    'Access',
    '',
    'joined:flag description:blank list?[title description:blank url?] …',
  ),
  'POST tradingBotApiHost/fsa/risk_plan/join/': assumedRow('Access', ''),
  // Returns an object with leverage_ratios by pair (BTC_USDT).
  'GET tradingBotApiHost/leverage_grid/pair_config': ['None', 'exchange'],
  'GET tradingBotApiHost/future_grid_v4/moving_indicator_params/': [
    'Access',
    'base quote leverage:Times trend',
    'moving_indicator_type moving_indicator_interval moving_indicator_param:figure ' +
      'moving_trailing_up_param:figure …',
  ],
  'GET tradingBotApiHost/{type}/recommend/moon_strategy/': [
    'None',
    'quote base leverage?:Times trend?',
    'share_ratio:Fraction ~low:Price ~high:Price ~grid_count:figure …',
  ],

  'GET tradingBotApiHost/future_grid_v4/{id}/invitations/': [
    'Access',
    'limit:count page_token?',
    // amount is the investment of the invited user. total and total_amount include all pages.
    'results?[~nickname?:blank ~head_path?:blank ~amount?:Usdt ~create_time?:ms …] next_page_token?:cursor ' +
      '~total?:count ~total_amount?:Usdt …',
  ],
  'GET tradingBotApiHost/smart_copy/{id}/period_shared_profit_records/': assumedRow(
    'Access',
    'page_token?:cursor limit?:count',
    'results?[~create_time:ms ~amount:Coin …] next_page_token?:cursor …',
  ),
  // Despite the path, this only says whether users need an invitation to copy the bot.
  'GET tradingBotApiHost/{type}/{id}/invest_only_check/': ['Access', '', '~invite_only:flag …'],
  'GET tradingBotApiHost/{type}/{id}/open_exchange_orders/': [
    'Access',
    'trend?',
    `[${exchangeOrder} filled?:Base cost?:Quote last_trade_timestamp?:time tag?:blank …]`,
  ],
  'GET tradingBotApiHost/{type}/{id}/paired_exchange_orders/': [
    'Access',
    'page_token? limit?:count only_paired?:flag trend?',
  ],
  'GET tradingBotApiHost/{type}/{id}/closed_exchange_orders/': [
    'Access',
    'tag',
    `results[${exchangeOrder} lastTradeTimestamp:ms|null exchange:blank filled:Base cost:Quote average:Price fee:±Coin fee_coin:blank ` +
      'fee_in_quote:±Quote fee_refund_in_quote?:±Quote …] …',
  ],
  // Returns a list of points, or an object with them as results. Timestamps are in milliseconds.
  'GET tradingBotApiHost/{type}/{id}/history_chart/': ['Access', 'period?:blank'],
  'GET tradingBotApiHost/{type}/{id}/overview/': ['Access', 'period:blank'],
  'GET tradingBotApiHost/future_hedge_grid/{id}/adjust_record_list/': ['Access', 'limit?:count page_token?'],
  // Investment and margin are what the change has added. Negative for reductions, and for reinvested losses.
  'GET tradingBotApiHost/{future_grid_v4|futures_martingale}/{id}/adjust_record_list/': [
    'Access',
    'limit?:count page_token?',
    'results?[type status create_time:ms quote_investment:±Quote extra_margin?:±Quote base_amount:±Base ' +
      'avg_price:±Price ~top?:Price ~bottom?:Price ~row?:figure ~reason?:blank …] next_page_token?:cursor …',
  ],
  'GET tradingBotApiHost/{type}/{id}/adjust_record_list/': [
    'Access',
    'page_token?',
    'results?[type quote_amount:±Quote base_amount:±Base invest_amount:±Coin invest_coin amount?:±Coin ' +
      'error?:blank ~create_time:ms …] next_page_token?:cursor …',
  ],
  'GET tradingBotApiHost/grid_v5/{id}/reinvest_list/': [
    'Access',
    'page_token?',
    'results?[~create_time:ms ~invest_amount:±Coin …] …',
  ],
  // Returns records with create_time in milliseconds and amount.
  'GET tradingBotApiHost/{type}/{id}/share_settled_profits/': ['Access', '…'],
  'GET tradingBotApiHost/{type}/{id}/{followers|operation_list}/': ['Access', '…'],
  'GET tradingBotApiHost/gridV4/{id}/backtesting/': assumedRow('Access', '', 'backtesting?:±Fraction …'),
  'GET tradingBotApiHost/enhanced_aip/{id}/daily_profit/': assumedRow(
    'Access',
    'limit?:count page_token?',
    'records?[staking_profit:±Coin timestamp:ms coin ~count?:count …] next_page_token?:cursor …',
  ),
  // api is the annual rate; the server spells it like this.
  'GET tradingBotApiHost/{type}/{id}/daily_profit/': assumedRow(
    'Access',
    'limit?:count page_token?',
    'records?[timestamp:ms profit:±Coin coin api?:±Ratio ~count?:count …] next_page_token?:cursor …',
  ),
  'GET tradingBotApiHost/{gridV4|grid_v5}/{id}/daily_profit_detail/': assumedRow(
    'Access',
    'day_ts:ms coin? limit?:count page_token?',
    'profit:±Coin api:±Ratio count:figure timestamp:time coin records?[…] next_page_token?:cursor …',
  ),
  'GET tradingBotApiHost/enhanced_aip/{id}/daily_profit_detail/': assumedRow(
    'Access',
    'day_ts:ms coin?',
    'records?[staking_profit:±Coin timestamp:ms coin …] …',
  ),
  'GET tradingBotApiHost/{type}/{id}/daily_profit_detail/': 'assumed',
  'GET tradingBotApiHost/{type}/{id}/signal_history/': assumedRow(
    'Access',
    'base? limit?:count page_token?',
    'symbols?[base …] signals?[~base ~signal ~price:Price ~create_time:ms …] next_page_token?:cursor …',
  ),
  'GET tradingBotApiHost/{type}/{id}/{rounds|incomes}/': 'assumed',
  'GET tradingBotApiHost/copy_bot/{id}/transfer/': 'assumed',

  'POST tradingBotApiHost/futures_lite/{id}/{action}/': 'assumed',
  'GET tradingBotApiHost/futures_lite/{path}': 'assumed',
  'GET tradingBotApiHost/futures_lite/{id}/{list}/': 'assumed',

  'GET tradingBotApiHost/futures_smart_trade/{id}/': ['FullToken', '', `hm_order_id ${bot}`],
  'GET tradingBotApiHost/{copy_bot|future_hedge_grid}/{id}/': ['Access', '', `hm_order_id ${bot}`],
  'GET tradingBotApiHost/{grid_v5|future_grid_v4|futures_martingale}/{id}/': [
    'Access',
    '',
    `hm_order_id ${orderCounts} ${bot}`,
  ],
};

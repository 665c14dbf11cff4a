import { chosen, type Proof, type Rows } from './row';

/** Signed with the spot key; which token travels along is settled nowhere. */
const spotKey: Proof[] = [
  'None signed',
  'Access signed',
  'Spot signed',
  'AccessAndSpot signed',
  'FullToken signed',
  'bare Access signed',
  'bare Spot signed',
  'bare AccessAndSpot signed',
  'bare FullToken signed',
];

const bot =
  'hm_order_id hm_order_type hm_order_data{…} user_id:id base:blank quote exchange?:blank status ' +
  'create_time:ms close_time?:time|0';
/** What buys, or sells, again and again: when it last did so is told in seconds, unlike the times of its orders. */
export const buyingPlan =
  'hm_order_type:aip|twap hm_order_id hm_order_data{…} create_time:ms lastTradeTimestamp?:seconds ' +
  'last_trade_timestamp?:seconds …';
/** What every spot grid begins with. The two investments are "0" where there is none, slippage is a fraction: 0.005 is 0.5 %. */
const sellModel = 'TO_USDT|TO_QUOTE|NOT_SELL';
/** How a new grid waits to begin, and how it ends. */
export const newStops =
  'loss_stop?:limit loss_stop_limit_price?:limit loss_stop_high?:limit loss_stop_limit_high_price?:limit ' +
  'loss_stop_type?:blank loss_stop_delay?:figure profit_stop?:limit profit_stop_limit_price?:limit ' +
  'profit_stop_type?:blank profit_stop_delay?:figure condition?:limit condition_direction?:direction| ' +
  'open_price?:limit';
export const newGrid =
  'base quote type top:decimal bottom:decimal row:count grid_type:arithmetic|geometric earn_coin ' +
  `trend:long|short|no_trend base_total_investment:decimal quote_total_investment:decimal slippage?:share ${newStops} ` +
  'open_position_buy_limit?:limit open_position_sell_limit?:limit leverage?:1|1 extra_margin?:| ' +
  `close_sell_model_profit_stop?:|${sellModel} close_sell_model_loss_stop?:|${sellModel} share_profit_type?:blank ` +
  'per_volume?:decimal moving_indicator_type?:sma|sma moving_indicator_interval?:1m|1m moving_indicator_param?:figure ' +
  'moving_trailing_up_param?:figure cate_type? copy_type? copy_from? copy_bot_order_id? source? note?:blank';
/** One change of a stop: an empty price takes it away. */
export const changedStop = 'type:stop-profit|stop-loss|condition price:limit direction?:direction stop_type?';
const botPage = `results[${bot} …] next_page_token?:cursor`;
const pair = 'exchange base quote';

const choices =
  'convert_into_earn_coin?:flag close_sell_model?:TO_USDT|TO_QUOTE|NOT_SELL close_slippage?:fraction close_note?';
const closing = `hm_order_id ${choices}`;

const market = 'precision{amount:figure price:figure} limits:object';
/** Null stands for each empty value, so that only what is never empty has a kind. */
const grid =
  `hm_order_type ${pair} base_total_investment:decimal|null quote_total_investment:decimal|null top:decimal ` +
  `bottom:decimal row:figure earn_coin trend grid_type loss_stop:decimal|null profit_stop:decimal|null ${market} ` +
  'leverage:figure|null per_volume:decimal|null open_price:decimal|null condition:decimal|null ' +
  'condition_direction:direction|null fee_rate:fraction|null';
const holdings = `market base quote got_base_amount:decimal got_quote_amount:decimal per_volume?:decimal ${market}`;
const proposal = 'base quote picked:flag annualized:figure';

const transfer = 'type:profit|margin|investment|invest direction:in|out coin amount:decimal';
// create_time is in milliseconds, as a number or a text
const transfers =
  'results?[transfer_id:id status error?:blank create_time:time amount:figure coin ~type? ~direction?:in|out …] ' +
  'next_page_token?:cursor';

const placed =
  'exchange_order_id type base quote symbol timestamp:time status side:buy|sell price:figure amount:figure ' +
  'filled?:figure cost?:figure';
// In milliseconds; null before the first trade
const lastTrade = 'lastTradeTimestamp:ms|null';
const moving =
  'moving_indicator_type:sma|sma moving_indicator_interval:1m|1m moving_indicator_param:figure ' +
  'moving_trailing_up_param:figure';

export const olderBots: Rows = {
  // Starting and ending
  'POST TRADE_HOST/orders/stop_limit_pro/': ['Access signed', '…'],
  'POST TRADE_HOST/orders/{gridV3|gridV4}/': ['bare Access', newGrid, 'status hm_order_id? …'],
  // The stops are named as for a running bot; the rest of the names was chosen here. safety_orders counts the rows of a table
  'POST TRADE_HOST/orders/martingale/': [
    'bare Access',
    'type sub_type?:normal|smart_trade quote base_list?:texts coins[base ~price_scale_type ~price_scale_param:figure|object ' +
      '~safety_orders:count …] ~max_active_coins?:count total_invest:decimal stop_loss_percentage?:decimal|null ' +
      'unrealized_stop_loss_percentage?:decimal|null copy_type? copy_from? copy_bot_order_id? source? note?:blank',
    'status hm_order_id? …',
  ],
  'POST TRADE_HOST/orders/{type}/': ['bare Access', '…', 'status hm_order_id? …'],
  // It has no body: the app's own id travels in the address.
  'POST TRADE_HOST/orders/stop_limit_pro/{id}/cancel/?client_order_id?:ownId': ['Access signed', ''],
  // portfolio names the coins that are sold; close_sell_model means nothing here
  'POST TRADE_HOST/orders/smart_rebalance/{id}/cancel/': [
    'Access',
    'hm_order_id convert_into_earn_coin:flag portfolio?[base close_slippage?:decimal] close_note?',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/cancel/': ['Access', closing],
  'POST TRADE_HOST/order/cancel': ['Access', closing],
  'POST TRADE_HOST/order/cancel_all': ['bare Access', '…'],
  'POST TRADE_HOST/orders/{type}/check/': 'chosen',
  'POST TRADE_HOST/order/{recover|take_profit}': ['bare Access', 'hm_order_id'],

  // Money into and out of a running bot
  'POST TRADE_HOST/orders/smart_rebalance/{id}/transfer/': [
    ['bare Access', 'Access'],
    // allocate_out releases small leftovers: the coin is "_", and there is no amount
    'type:allocate_out|profit|margin|investment|invest direction:in|out coin amount?:decimal',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/transfer/': ['Access', transfer, 'transfer_id:id …'],
  'GET TRADE_HOST/orders/{type}/{id}/{transfer|transfer_history}/': [
    'Access',
    'type? page_token?',
    transfers,
  ],
  'GET TRADE_HOST/orders/{type}/{id}/idle_funds/': ['Access', ''],
  'POST TRADE_HOST/orders/{type}/{id}/adjust_params/': [
    'Access',
    // quote_invest is what is added, not the new total: "0" changes the range alone
    'top:limit bottom:limit row:limit quote_invest:decimal type',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/profit_auto_reinvest/': ['Access', '…'],
  'POST TRADE_HOST/order/{type}/min_overweight': ['None', grid, 'min_investment?:figure …'],

  // What a running bot does next
  'POST TRADE_HOST/orders/{type}/{id}/{pause|resume}/': ['Access', ''],
  'POST TRADE_HOST/orders/{type}/{id}/interrupt/': ['bare Access', ''],
  // Which request changes the stops of a running smart rebalance is settled nowhere: here it is this one
  'POST TRADE_HOST/orders/{type}/{id}/trigger_price/': [
    'Access',
    `[${changedStop} stop_high_price?:decimal stop_delay?:limit loss_stop_sell_model? profit_stop_sell_model?]`,
  ],
  // an empty body turns the moving grid off
  'POST TRADE_HOST/orders/{type}/{id}/moving_grid_option/': ['Access', `${moving} / `, `${moving} …`],
  'POST TRADE_HOST/orders/martingale/{id}/stop_scaling_price/': [
    'bare Access',
    // "0" clears a limit
    'base stop_scaling_price?:decimal stop_scaling_price_bottom?:decimal',
  ],
  'POST TRADE_HOST/orders/martingale/{id}/update_stop_percentage/': [
    'bare Access',
    // fractions, losses below zero: -0.2 stops at a loss of 20 %; null clears a limit
    'stop_profit_percentage:fraction|null / ' +
      'stop_loss_percentage:null|null unrealized_stop_loss_percentage:fraction|null / ' +
      'stop_loss_percentage:fraction unrealized_stop_loss_percentage:null|null',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/update_portfolio/': [
    'bare Access',
    // percent is a fraction: 0.25 is 25 %
    'portfolio[base percent:fraction isDeleted?:flag] allocate_out:flag',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/update_rebalance_param/': [
    'bare Access',
    // a threshold is a fraction (0.01 is 1 %), a momentum the text of its JSON
    'rebalance_enabled:flag rebalance_trigger_type? rebalance_param?',
  ],
  'PATCH TRADE_HOST/orders/cm_fsa/{id}/': ['Access', 'auto_settlement:flag'],
  // interval is in seconds
  'POST TRADE_HOST/orders/enhanced_aip/{id}/adjust_param/': [
    'Access',
    'base interval?:figure per_volume?:decimal price_limit?:limit',
  ],
  'POST TRADE_HOST/order/update_grid_fee_rate': [
    'bare Access',
    'hm_order_id set_to_exchange:flag fee_rate:fraction',
  ],
  'POST TRADE_HOST/orders/{id}/note/': ['Access', 'note:blank'],
  'POST TRADE_HOST/orders/{type}/{id}/customize_name/': ['Access', 'customize_name'],
  'POST TRADE_HOST/orders/{type}/{id}/rename/': ['bare Access', 'user_order_name', 'user_order_name …'],

  // Before a bot is created
  'POST TRADE_HOST/order/grid_pro/verify_order': [
    'None',
    grid,
    'result:toggle reason?:blank min_base_investment?:figure min_quote_investment?:figure …',
  ],
  'POST TRADE_HOST/order/check_grid_balance_enough': [
    'None',
    `${holdings} top:decimal bottom:decimal row_cnt:decimal volume_reset?:figure check_price?:figure units?:figure`,
    'need_base:figure need_quote:figure real_need_base:figure real_need_quote:figure …',
  ],
  'POST TRADE_HOST/order/get_per_vol_by_use_percent': [
    'None',
    // balance_percent is a fraction: 0.95 is 95 %
    `${holdings} top:decimal bottom:decimal row_cnt:decimal balance_percent:fraction`,
    'per_volume:figure …',
  ],
  'POST TRADE_HOST/order/check_strategy_ig_balance_enough_v2': ['None', '…'],
  'POST TRADE_HOST/order/get-trade-limit': [
    'None',
    `min_price:decimal max_price:decimal ${market}`,
    'amount{min:figure|null max:figure|null} cost{min:figure|null max:figure|null} …',
  ],
  'POST TRADE_HOST/order/get_aip_limits': ['None', `${pair} market_info{${market}}`],
  'GET TRADE_HOST/orders/{type}/max_per_volume/': [
    'Access',
    'top:decimal bottom:decimal row:count base_amount?:decimal quote_amount?:decimal …',
    'per_volume:figure …',
  ],
  // use can only be "grid"
  'POST TRADE_HOST/order/{ask_trade_permission|query_trade_permission}': ['bare Access', 'use:grid|grid'],
  'POST TRADE_HOST/order/query_grid_fee_rate': ['bare Access', 'exchange', 'fee_rate:figure …'],
  'GET TRADE_HOST/order/funding_rate': ['bare Access', pair],
  'GET TRADE_HOST/orders/{funding_fee_rates|coin_margined_funding_fee_rates}/': ['None', '', '[…]'],

  // Proposals
  'POST TRADE_HOST/ai/{aip_back_test|unlimited_strategy}': ['None', pair],
  'POST TRADE_HOST/ai/most_volume': ['None', 'exchange', `[${proposal} volatility?:figure …]`],
  // exchange holds several markets, with "," between them
  'POST TRADE_HOST/ai/{batch_most_volume|stable_follow_square|mainstream_follow_square}': [
    'None',
    'exchange',
    `[exchange ${proposal} volatility?:figure …]`,
  ],
  'POST TRADE_HOST/ai/get_pairs': ['None', 'exchange'],
  'POST TRADE_HOST/ai/get_strategy': ['None', 'exchange', `[${proposal} volume_to?:figure …]`],
  // pair is in lower case: btc_usdt
  'GET TRADE_HOST/order/grid_pro/bearish_ratio': ['None', 'pair'],
  'GET TRADE_HOST/indicator/hv/rank/': [
    'None',
    'exchange? …',
    'list?[rank:figure base quote value:figure …] …',
  ],
  'GET TRADE_HOST/order/statistic/bots': ['None', ''],
  // one of exchange, base and quote at most
  'GET TRADE_HOST/pool/bots': ['None', 'hm_order_type:blank exchange? base? quote?'],
  'GET TRADE_HOST/pool/my_bots': ['bare Access', 'hm_order_type exchange? base? quote?'],
  'POST TRADE_HOST/pool/copy_bot': ['bare Access', 'bot_id:id'],

  // Lists and counts
  'GET TRADE_HOST/order/basic_infos': [
    'bare Access',
    'exchange? pgno:count pgnm:count status:running|finished base? quote? hm_order_type? key_id?',
    `[${bot} …]`,
  ],
  'GET TRADE_HOST/order/order_count': [
    'bare Access',
    'exchange status base? quote? hm_order_type? key_id?',
    'total:count …',
  ],
  'GET TRADE_HOST/order/grid_profits': [
    'bare Access',
    'type',
    'total_profit:figure ~total_currencies[…] ~profit_data[…] …',
  ],
  'GET TRADE_HOST/orders/statistical/quantity/': ['bare Access', '', '[hm_order_type num:count …]'],
  'GET TRADE_HOST/orders/': ['bare Access', 'exchange? status? page_token? base? quote? copy_type?', botPage],
  'GET TRADE_HOST/orders/v2/': [
    ['Access', 'bare Access'],
    'hm_order_types? exchange? status?:running|finished page_token? base? quote? copy_type?',
    botPage,
  ],
  'GET TRADE_HOST/orders/stop_limit_pro/': [
    'bare Access',
    'key_id? exchange? status? page_token? base? quote? copy_type?',
    botPage,
  ],
  'GET TRADE_HOST/orders/{type}/': [
    'bare Access',
    'exchange? status? page_token? base? quote? copy_type?',
    botPage,
  ],
  // share_code is the code by which the sharer invites, user_id the sharer. What the sharer takes of a copy's profit is
  // share_ratio in its hm_order_data, a fraction.
  'GET TRADE_HOST/orders/order_share/{id}': [
    'None',
    '',
    'hm_order_id hm_order{…} share_code?:blank user_id?:id ~nickname?:blank …',
  ],
  'GET TRADE_HOST/assets/today_init': [
    'bare Access',
    '',
    'spot_init_assets:decimal fund_init_assets:decimal future_init_assets:decimal deposit:decimal ' +
      'withdraw:decimal …',
  ],

  // Orders and records of one bot
  'GET TRADE_HOST/order/{id}/exchange_orders': [
    'bare Access',
    'pgno:count pgnm:count',
    `[${placed} ${lastTrade} fee?:figure fee_coin?:blank fee_income_cost?:figure fee_income_coin?:blank …]`,
  ],
  'GET TRADE_HOST/orders/{id}/exchange_orders/': [
    'bare Access',
    'page_token?',
    `results?[${placed} ${lastTrade} fee?:figure fee_coin?:blank fee_income_cost?:figure ` +
      'fee_income_coin?:blank …] next_page_token?:cursor previous_page_token?:cursor',
  ],
  'GET TRADE_HOST/orders/{type}/{id}/open_exchange_orders/': [
    'Access',
    '',
    `[${placed} last_trade_timestamp?:time tag?:blank …]`,
  ],
  'GET TRADE_HOST/orders/{type}/{id}/paired_exchange_orders/': [
    'Access',
    'page_token? limit?:count only_paired?:flag',
  ],
  'GET TRADE_HOST/orders/{type}/{id}/closed_exchange_orders/': [
    'Access',
    'tag',
    `results[${placed} exchange?:blank ${lastTrade} average?:figure fee?:figure fee_coin?:blank ` +
      'fee_in_quote?:figure fee_refund_in_quote?:figure] …',
  ],
  'GET TRADE_HOST/orders/smart_copy/{id}/rounds/': [
    'bare Access',
    'page_token?',
    'results[round:id base quote start_time:ms finish_time?:time status profit:figure nominal_leverage:figure ' +
      'alert_orders[hm_order_id base symbol create_time:time side:buy|sell alert_price:figure amount:figure ' +
      'traded_amount?:figure traded_cost?:figure average_price?:figure fee?:figure fee_coin?:blank fee_in_quote?:figure ' +
      'trigger_source?:SIGNAL|PROFIT_STOP|LOSS_STOP|PARTIAL_PROFIT_STOP|MANUAL|NORMAL|LIQUIDATION|TAKEOVER|' +
      'INNERMERGE|CROSSMERGE …] …] next_page_token?:cursor',
  ],
  // base asks for the rounds of one coin. The address and most names were chosen here
  'GET TRADE_HOST/orders/martingale/{id}/rounds/': chosen(
    [],
    'page_token? base?',
    'results[round:id base status …] next_page_token?:cursor …',
  ),
  'GET TRADE_HOST/orders/{type}/{id}/rebalance_records/': [
    'bare Access',
    'page_token? status?',
    'results[rebalance_record_id:id create_time:time status type adjust_investment_amount?:figure ' +
      'adjust_investment_nominal_amount?:figure detail?[rebalance_record_id:id base side:BUY|SELL|buy|sell amount?:figure ' +
      'average?:figure …] …] next_page_token?:cursor',
  ],
  'GET TRADE_HOST/orders/smart_rebalance/{id}/snapshots/': [
    'bare Access',
    '',
    '[snapshot_id:id create_time:time quote current_quote_amount:figure portfolio[snapshot_id:id base ' +
      'percent:figure price:figure current_base_amount:figure is_deleted:toggle …] …]',
  ],
  // What a loan has cost, whatever its sign
  'GET TRADE_HOST/orders/gridLoan/{id}/incomes/': chosen(
    'bare Access',
    'income_type__in?:blank page_token?',
    'results[timestamp:ms interest:decimal coin …] next_page_token?:cursor …',
  ),
  // trend names one grid of a hedge: users read their incomes one by one, but how these are asked for is settled nowhere
  'GET TRADE_HOST/orders/{type}/{id}/incomes/': [
    'bare Access',
    'income_type__in?:blank page_token? trend?',
    'results[timestamp:time amount:figure coin … / timestamp:time interest:figure coin … / ' +
      '~create_time:time ~amount:figure ~coin ~apr?:figure ~op_type? …] next_page_token?:cursor …',
  ],
  'GET TRADE_HOST/orders/{type}/{id}/reinvest_list/': [
    'Access',
    'page_token? …',
    'results[~create_time:ms ~invest_amount:figure …] next_page_token?:cursor …',
  ],
  // interval is in seconds; a price_limit of 0 says that the limit was taken away. How its pages go is settled nowhere
  'GET TRADE_HOST/orders/enhanced_aip/{id}/adjust_record_list/': [
    'Access',
    'limit?:count page_token?',
    'results[interval?:blank per_volume?:figure price_limit?:figure create_time:ms …] next_page_token?:cursor …',
  ],
  // a bare list, or pages of results where a limit is asked for
  'GET TRADE_HOST/orders/{type}/{id}/adjust_record_list/': ['Access', 'limit?:count page_token?'],
  'GET TRADE_HOST/orders/{type}/{id}/history_chart/': [['Access', 'bare Access'], '', '[timestamp:ms …]'],
  'GET TRADE_HOST/orders/{aip|twap}/{id}/': ['Access', '', buyingPlan],
  'GET TRADE_HOST/orders/{type}/{id}/': [
    'Access',
    '',
    `${bot} exchange_open_orders_count?:figure placed_exchange_order_count?:figure …`,
  ],
  'POST TRADE_HOST/feedback/resources/': 'chosen',
  'POST TRADE_HOST/feedback/': [
    'bare Access',
    'resources:texts description hm_order_id contact_type contact',
  ],

  // Spot orders on other markets
  'POST TRADE_RPC_HOST/trades/fetch_markets': ['None', 'exchange', '[base quote …]'],
  'POST TRADE_RPC_HOST/trades/create_order': [
    spotKey,
    `type:market|market ${pair} symbol side:buy|sell amount:decimal|null spending:decimal|null / ` +
      `type ${pair} symbol side:buy|sell price:decimal amount:decimal note:text|null`,
  ],
  'POST TRADE_RPC_HOST/trades/cancel_order': [spotKey, `${pair} symbol order_id side:buy|sell`],
  'POST TRADE_RPC_HOST/trades/fetch_open_orders': [
    spotKey,
    'exchange base? quote? symbol? orderId?:id limit?:count is_manual?:flag strategy_id?:id',
  ],
  'POST TRADE_RPC_HOST/broker/fill_fetch_record': [spotKey, 'exchange coin type start_time:time|0', '[…]'],
  'POST TRADE_RPC_HOST/broker/merge_balance': [spotKey, 'exchange'],
  'POST TRADE_RPC_HOST/futures/get_swap_fee': [spotKey, 'exchange', 'taker:figure …'],

  // Charts and listings
  'GET botTradeHost/kline/smart_trades_history': ['None', '…', '[timestamp:ms price:decimal …]'],
  'GET lApi/symbol_pending_list': ['None', '', 'list?[base quote ~online_at:ms …] …'],
  'GET lApi/symbol_activity_list': ['None', 'base quote', 'activity_id:id list[banner?{…} popup?{…} …] …'],
  'GET lApi/symbol': ['None', 'base quote', '~base? ~quote? ~online_at?:ms …'],

  // The access token is tk; each frame is one bot
  'SOCKET TRADE_ORDERS/orders': ['None', 'tk exchange?', `${bot} …`],
};

import type { Rows } from './row';

const feeRates = 'maker_fee_rate:any taker_fee_rate:any …';
const membership =
  'vip:any realtime_btc_amount:any realtime_usdt_amount:any realtime_future_btc_amount:any ' +
  'realtime_future_usdt_amount:any coin_fee_rate:any leverage_fee_rate:any futures_maker_fee_rate:any ' +
  'futures_taker_fee_rate:any coin_maker_fee_rate:any coin_taker_fee_rate:any leverage_maker_fee_rate:any ' +
  'leverage_taker_fee_rate:any invest_usdt_amount:any …';
const shareCode =
  'default?:any param_ratio?:any prep_param_ratio?:any trelm_param_ratio?:any prep_bot_param_ratio?:any …';

export const rebates: Rows = {
  // vip is a number, or mm for a market maker.
  'GET rebateHost/vip/': [['Access', 'bare Access'], '', membership],
  'GET rebateHost/vip/{levels|benefits}/': 'chosen',
  'GET rebateHost/level/': [
    ['Access', 'bare Access'],
    '',
    'rebate_level?:0|10|20|25|30|pro current_level?:any next_level?:any current_invite_number?:any …',
  ],
  // Fee rates are fractions: 0.0002 is 0.02 %. pair is BTC_USDT here; pairs is repeated, one pair each.
  'GET rebateHost/user_fee': ['Access', 'pair', feeRates],
  'GET rebateHost/user_fees': ['Access', 'pairs?:any', `fee_rates[pair ${feeRates}] …`],
  'GET rebateHost/v2/velkor_link': ['Access', '', 'share_code:any …'],
  'POST rebateHost/v2/bind_inviter': 'chosen',
  'GET rebateHost/v2/my_inviter': [['Access', 'bare Access'], '', 'share_code?:any user_id?:any …'],
  // level_ration is spelled so; it is a fraction: 0.3 is 30 %.
  'GET rebateHost/v2/rebate_full': ['Access', '', 'basic_info:any rebate_level:any max_cashback_rate:any …'],
  'GET rebateHost/v2/rebate_stat': ['Access', '', 'rebate_stat:any …'],
  'GET rebateHost/v2/rebate_history': ['Access', 'start_time end_time', 'list?[…] …'],
  'GET rebateHost/v2/invite_link_list': ['Access', '', 'list?[…] …'],
  // total counts the users of all pages; the first page is 1.
  'GET rebateHost/v2/invite_user_list': ['Access', 'page:count page_size:count', 'list?[…] total:any …'],
  // default is 1 for one code; param_ratio and its like are what the invited get, as fractions: 0.1 is 10 %.
  'GET rebateHost/v2/share_code_list': ['Access', '', `list?[${shareCode}] …`],
  'POST rebateHost/v2/{create_share_code|share_code_operation}': ['Access', '…'],
  'GET rebateHost/v2/bound_share_code_info': ['Access', ''],
  'GET rebateHost/v2/commission/rebates': [
    'Access',
    'commission_type next_page_token? limit:count',
    'rebates?[…] next_page_token?:any …',
  ],
  'POST rebateHost/v2/kol/benefit/transaction': ['Access', 'start_time:ms end_time:ms page_size:count …'],

  'GET brokerApiHost/commission/statistics/users/': [
    'Access',
    '',
    'child_node_count:any total_node_count:any …',
  ],
  'GET brokerApiHost/commission/rebates/': [
    'Access',
    'limit:500|500',
    '[coin timestamp:any value:any rebate_type:PERPETUAL|SPOT|LEVERAGE_TOKEN|ARBITRAGE|DUAL|PERPETUAL_BOT …]',
  ],
  // The first one's value is the total.
  'GET brokerApiHost/commission/': ['Access', 'from?', '[value:any …]'],
};

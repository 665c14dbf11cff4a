import { messageKinds, offer } from './home';
import { chosen, type Rows } from './row';

const once = 'client_order_id?:ownId';

// A packet as its reader sees it: is_own tells that they have sent it, own_amount what they have taken of it, which is in
// their spot account once transferred. To all others, settle_state is missing while something can be taken; then all was
// received, or the rest was returned. Only the sender is told a client_order_id.
const packet =
  '~gift_box_token ~sender_name:blank ~sender_avatar:blank ~coin ~total_amount:Coin ~total_count:count ' +
  '~gift_box_type:certain|random ~wishing:blank ~invitation_code:blank ~received_amount:Coin ~received_count:count ' +
  '~returned_amount:Coin ~settle_state?:received|transferred|returned ~create_time:ms ~expire_time:ms ~is_own:flag ' +
  '~own_amount?:Coin ~own_time?:ms ~client_order_id?';
const packets = 'limit?:count page_token?:blank';

const support = 'copy_future_grid|future_grid_competition_s8|open_futures_lite';
// Without a bonus_id it is only promised. Past expire_time it is no money, whatever its status says.
const promised = `bonus_amount:Coin ~bonus_coin bonus_copywriting:blank ~support_type:${support} kyc_level:count`;
const bonus = `bonus_id ${promised} status:un_collect|un_use|used|expired ~expire_time:ms ~hm_order_id:blank ~task_id?`;
// Times are milliseconds, as a number or a text.
const task = '~task_id start_time:time end_time:time';
const standing = `task_registered:flag bonus?{bonus_id:blank ${promised} …} task?{${task}}`;

export const rewards: Rows = {
  // A packet is confirmed like a withdrawal: with all that is sent here, but for txn_id, as biz_params.
  'POST walletApiHost/red_packet/send': chosen(
    'AccessAndSpot',
    'txn_id coin total_amount:Coin total_count:count gift_box_type:certain|random expiration_period:days ' +
      `wishing:blank ~invitation_code:blank ${once}`,
    'gift_box_token …',
  ),
  // Nothing is told of those who have no limit. The limits are worth of a day, in USDT.
  'GET walletApiHost/red_packet/sender_limit': chosen(
    'Access',
    '',
    '~day_limit?:Usdt ~day_used?:Usdt ~day_left?:Usdt ~kyc_level?:count',
  ),
  'GET walletApiHost/red_packet/invitation_code_owner': chosen(
    'Access',
    '~invitation_code',
    '~user_id ~sender_name:blank sender_avatar:blank …',
  ),
  'GET walletApiHost/red_packet/detail': chosen(['AccessAndSpot', 'None'], 'gift_box_token', packet),
  // For the sender, and for those who have a share.
  'GET walletApiHost/red_packet/receivers': chosen(
    'AccessAndSpot',
    `gift_box_token ${packets}`,
    '~list[~user_id ~nickname:blank ~avatar:blank ~amount:Coin ~time:ms ~is_best:flag] ~page_token?:blank',
  ),
  'POST walletApiHost/red_packet/receive': chosen(
    'AccessAndSpot',
    `gift_box_token ${once}`,
    `~result:success|duplicated|finished|returned ~gift_box{${packet}}`,
  ),
  // Without a type both are told, the newest first.
  'GET walletApiHost/red_packet/records': chosen(
    'AccessAndSpot',
    `type?:send|receive ${packets}`,
    `~list[${packet}] ~page_token?:blank`,
  ),

  'GET tradingBotApiHost/bonus/': [
    'Access',
    '',
    `future_grid_bonus_list?[${bonus}] futures_lite_bonus_list?[${bonus}] …`,
  ],
  'GET tradingBotApiHost/bonus/records/': [
    'Access',
    `support_type?:${support} page_token?`,
    `results?[${bonus}] ~next_page_token?:cursor …`,
  ],
  // What a task promises, before anybody registers for it. A guest is registered for none.
  'GET tradingBotApiHost/bonus/task/{id}/': chosen(['Access', 'None'], '', standing),
  'POST tradingBotApiHost/bonus/task/{id}/register/': chosen(
    'Access',
    '',
    `${standing} failed_reason?:blank`,
  ),
  // Registers and collects. With an hm_order_id it has failed, whatever the successes say.
  'POST tradingBotApiHost/bonus/task/{id}/': chosen(
    'Access',
    '',
    'register_success:flag collect_success:flag user_bonus_id?:blank hm_order_id?:blank ' +
      'failed_info?{register_fail_reason?:blank collect_fail_reason?:blank}',
  ),
  'GET tradingBotApiHost/bonus/{id}/task_state/': chosen(
    'Access',
    '',
    `${standing} sendable:flag ~fail_reason?:blank ` +
      '~conditions?[~type:deposit_first|deposit_cumulative ~coin ~amount:Coin ~reached:Coin]',
  ),
  'POST tradingBotApiHost/bonus/{id}/collect/': chosen(
    'Access',
    '',
    `~collect_success:flag ~collect_fail_reason?:blank ~bonus?{${bonus}}`,
  ),
  'GET tradingBotApiHost/bonus/{id}/': ['Access', '', bonus],
  // By reason, then by language: {"1008_error_name": {"en": "…"}}
  'GET configHost/bonus_reason_texts.json': chosen('None', '', '…'),

  // Which kinds of messages a user gets. Some can't be switched off.
  'GET kolTApi/notification_setting': chosen(
    'Access',
    '',
    `~list[~message_type:${messageKinds} ~is_on:flag ~is_fixed:flag]`,
  ),
  'POST kolTApi/notification_setting': chosen('Access', `message_type:${messageKinds} is_on:flag`),
  // Signs the user in to the help desk's chat. Without one, the chat is told name and addresses.
  'GET accountServiceHost/user/support_chat_token': chosen('bare Access', '', '~jwt_token?:blank'),

  'GET activityApiHost/activity-api/common/activity_list': [
    'None',
    'group_id:TradFi|TradFi app_lang',
    `list?[~activity_id ${offer} ~start_time?:ms ~end_time?:ms]`,
  ],
};

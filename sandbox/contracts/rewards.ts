// Describes requests and responses of the real services for bonuses and red packets.

import { messageKinds, offer } from './home';
import { assumedRow, type Rows } from './row';

// Accepted tokens (`[]`: any), request and response by path: see row.ts. The notation of fields.ts, in short: `a?` can be
// missing, `~a` isn't confirmed by a real server yet, `a:x|y` is one of these values, `a:x|x` always x, `a:Price|` can be empty,
// and "…" allows further fields. `assumedRow`: a real server hasn't confirmed the path and the tokens yet.

const clientIdField = 'client_order_id?:ownId';

// Red packet as the current user sees it. is_own: the user has sent it. own_amount: what the user has claimed. settle_state is
// "transferred" if the user has claimed a share, which is then in the spot account. Otherwise it's the state of the packet:
// missing while open, "received" if all was claimed, "returned" if the rest went back. Only senders get client_order_id.
const packet =
  '~gift_box_token ~sender_name:blank ~sender_avatar:blank ~coin ~total_amount:Coin ~total_count:count ' +
  '~gift_box_type:certain|random ~wishing:blank ~invitation_code:blank ~received_amount:Coin ~received_count:count ' +
  '~returned_amount:Coin ~settle_state?:received|transferred|returned ~create_time:ms ~expire_time:ms ~is_own:flag ' +
  '~own_amount?:Coin ~own_time?:ms ~client_order_id?';
const packetPage = 'limit?:count page_token?:blank';

// What a bonus pays for: a futures grid, also in a competition, or a one-click position.
const support = 'copy_future_grid|future_grid_competition_s8|open_futures_lite';
// Without bonus_id, the bonus is not granted yet. After expire_time it is invalid, whatever the status is.
const bonusTerms = `bonus_amount:Coin ~bonus_coin bonus_copywriting:blank ~support_type:${support} kyc_level:count`;
const bonus = `bonus_id ${bonusTerms} status:un_collect|un_use|used|expired ~expire_time:ms ~use_time?:ms ~hm_order_id:blank ~task_id?`;
// Timestamps in milliseconds, as number or text.
const task = '~task_id start_time:time end_time:time';
const taskState = `task_registered:flag bonus?{bonus_id:blank ${bonusTerms} …} task?{${task}}`;

export const rewards: Rows = {
  // The user confirms it in a verification, whose id is txn_id, and whose biz_params are all other fields of this request.
  'POST walletApiHost/red_packet/send': assumedRow(
    'AccessAndSpot',
    'txn_id coin total_amount:Coin total_count:count gift_box_type:certain|random expiration_period:days ' +
      `wishing:blank ~invitation_code:blank ${clientIdField}`,
    'gift_box_token …',
  ),
  // Empty for users without a limit. Daily limits are in USDT.
  'GET walletApiHost/red_packet/sender_limit': assumedRow(
    'Access',
    '',
    '~day_limit?:Usdt ~day_used?:Usdt ~day_left?:Usdt ~kyc_level?:count',
  ),
  'GET walletApiHost/red_packet/invitation_code_owner': assumedRow(
    'Access',
    '~invitation_code',
    '~user_id ~sender_name:blank sender_avatar:blank …',
  ),
  'GET walletApiHost/red_packet/detail': assumedRow(['AccessAndSpot', 'None'], 'gift_box_token', packet),
  // Only for the sender, and for users who have claimed a part.
  'GET walletApiHost/red_packet/receivers': assumedRow(
    'AccessAndSpot',
    `gift_box_token ${packetPage}`,
    '~list[~user_id ~nickname:blank ~avatar:blank ~amount:Coin ~time:ms ~is_best:flag] ~page_token?:blank',
  ),
  'POST walletApiHost/red_packet/receive': assumedRow(
    'AccessAndSpot',
    `gift_box_token ${clientIdField}`,
    `~result:success|duplicated|finished|returned ~gift_box{${packet}}`,
  ),
  // Without a type, both types are returned, the newest first.
  'GET walletApiHost/red_packet/records': assumedRow(
    'AccessAndSpot',
    `type?:send|receive ${packetPage}`,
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
  // Conditions of a task before registration. Guests are not registered for any task.
  'GET tradingBotApiHost/bonus/task/{id}/': assumedRow(['Access', 'None'], '', taskState),
  'POST tradingBotApiHost/bonus/task/{id}/register/': assumedRow(
    'Access',
    '',
    `${taskState} failed_reason?:blank`,
  ),
  // Registers for the task and collects the bonus. With hm_order_id, the request has failed although both flags are true: the
  // bonus was already used, for that bot.
  'POST tradingBotApiHost/bonus/task/{id}/': assumedRow(
    'Access',
    '',
    'register_success:flag collect_success:flag user_bonus_id?:blank hm_order_id?:blank ' +
      'failed_info?{register_fail_reason?:blank collect_fail_reason?:blank}',
  ),
  // sendable: the bonus can be collected now. Otherwise, fail_reason says why not.
  'GET tradingBotApiHost/bonus/{id}/task_state/': assumedRow(
    'Access',
    '',
    `${taskState} sendable:flag ~fail_reason?:blank ` +
      '~conditions?[~type:deposit_first|deposit_cumulative ~coin ~amount:Coin ~reached:Coin]',
  ),
  'POST tradingBotApiHost/bonus/{id}/collect/': assumedRow(
    'Access',
    '',
    `~collect_success:flag ~collect_fail_reason?:blank ~bonus?{${bonus}}`,
  ),
  'GET tradingBotApiHost/bonus/{id}/': ['Access', '', bonus],
  // By reason, then by language: {"1008_error_name": {"en": "…"}}
  'GET configHost/bonus_reason_texts.json': assumedRow('None', '', '…'),

  // Message types that the user receives. Some can't be disabled.
  'GET kolTApi/notification_setting': assumedRow(
    'Access',
    '',
    `~list[~message_type:${messageKinds} ~is_on:flag ~is_fixed:flag]`,
  ),
  'POST kolTApi/notification_setting': assumedRow('Access', `message_type:${messageKinds} is_on:flag`),
  // Token for the support chat. Without one, the chat receives the user's name and email instead.
  'GET accountServiceHost/user/support_chat_token': assumedRow('bare Access', '', '~jwt_token?:blank'),

  'GET activityApiHost/activity-api/common/activity_list': [
    'None',
    'group_id:TradFi|TradFi app_lang',
    `list?[~activity_id ${offer} ~start_time?:ms ~end_time?:ms]`,
  ],
};

// Requests and responses of the real services for bonuses and red packets.
// No real server has confirmed yet what is "assumed".

import { coinAmount, usdt } from './amounts';
import type { Contracts } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import { messageKinds, offer } from './home';
import {
  anyText,
  boolean,
  clientId,
  cursor,
  integer,
  text,
  timestamp,
  timestampMs,
  wholeDaysMs,
} from './values';

const clientIdField = { client_order_id: optional(clientId) };

// Red packet as the current user sees it. is_own: the user has sent it. own_amount: what the user has claimed. settle_state is
// "transferred" if the user has claimed a share, which is then in the spot account. Otherwise it's the state of the packet:
// missing while open, "received" if all was claimed, "returned" if the rest went back. Only senders get client_order_id.
const packet = allAssumed({
  gift_box_token: text,
  sender_name: anyText,
  sender_avatar: anyText,
  coin: text,
  total_amount: coinAmount,
  total_count: integer,
  gift_box_type: oneOf('certain', 'random'),
  wishing: anyText,
  invitation_code: anyText,
  received_amount: coinAmount,
  received_count: integer,
  returned_amount: coinAmount,
  settle_state: optional(oneOf('received', 'transferred', 'returned')),
  create_time: timestampMs,
  expire_time: timestampMs,
  is_own: boolean,
  own_amount: optional(coinAmount),
  own_time: optional(timestampMs),
  client_order_id: optional(text),
});
const packetPage = { limit: optional(integer), page_token: optional(anyText) };

// What a bonus pays for: a futures grid, also in a competition, or a one-click position.
const support = oneOf('copy_future_grid', 'future_grid_competition_s8', 'open_futures_lite');
// Without bonus_id, the bonus is not granted yet. After expire_time it is invalid, whatever the status is.
const bonusTerms = {
  bonus_amount: coinAmount,
  bonus_coin: assumed(text),
  bonus_copywriting: anyText,
  support_type: assumed(support),
  kyc_level: integer,
};
const bonus = {
  bonus_id: text,
  ...bonusTerms,
  status: oneOf('un_collect', 'un_use', 'used', 'expired'),
  ...allAssumed({
    expire_time: timestampMs,
    use_time: optional(timestampMs),
    hm_order_id: anyText,
    task_id: optional(text),
  }),
};
// Timestamps in milliseconds, as number or text.
const task = { task_id: assumed(text), start_time: timestamp, end_time: timestamp };
const taskState = {
  task_registered: boolean,
  bonus: optional({ bonus_id: anyText, ...bonusTerms, ...anyFields }),
  task: optional(task),
};

export const rewards: Contracts = {
  // The user confirms it in a verification, whose id is txn_id, and whose biz_params are all other fields of this request.
  'POST walletApiHost/red_packet/send': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: {
      txn_id: text,
      coin: text,
      total_amount: coinAmount,
      total_count: integer,
      gift_box_type: oneOf('certain', 'random'),
      expiration_period: wholeDaysMs,
      wishing: anyText,
      invitation_code: assumed(anyText),
      ...clientIdField,
    },
    response: { gift_box_token: text, ...anyFields },
  },
  // Empty for users without a limit. Daily limits are in USDT.
  'GET walletApiHost/red_packet/sender_limit': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: allAssumed({
      day_limit: optional(usdt),
      day_used: optional(usdt),
      day_left: optional(usdt),
      kyc_level: optional(integer),
    }),
  },
  'GET walletApiHost/red_packet/invitation_code_owner': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { invitation_code: assumed(text) },
    response: { user_id: assumed(text), sender_name: assumed(anyText), sender_avatar: anyText, ...anyFields },
  },
  'GET walletApiHost/red_packet/detail': {
    isPathAssumed: true,
    tokens: ['AccessAndSpot', 'None'],
    query: { gift_box_token: text },
    response: packet,
  },
  // Only for the sender, and for users who have claimed a part.
  'GET walletApiHost/red_packet/receivers': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { gift_box_token: text, ...packetPage },
    response: allAssumed({
      list: listOf({
        user_id: text,
        nickname: anyText,
        avatar: anyText,
        amount: coinAmount,
        time: timestampMs,
        is_best: boolean,
      }),
      page_token: optional(anyText),
    }),
  },
  'POST walletApiHost/red_packet/receive': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: { gift_box_token: text, ...clientIdField },
    response: {
      result: assumed(oneOf('success', 'duplicated', 'finished', 'returned')),
      gift_box: assumed(packet),
    },
  },
  // Without a type, both types are returned, the newest first.
  'GET walletApiHost/red_packet/records': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { type: optional(oneOf('send', 'receive')), ...packetPage },
    response: { list: assumed(listOf(packet)), page_token: assumed(optional(anyText)) },
  },

  'GET tradingBotApiHost/bonus/': {
    tokens: 'Access',
    query: {},
    response: {
      future_grid_bonus_list: optional(listOf(bonus)),
      futures_lite_bonus_list: optional(listOf(bonus)),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/bonus/records/': {
    tokens: 'Access',
    query: { support_type: optional(support), page_token: optional(text) },
    response: { results: optional(listOf(bonus)), next_page_token: assumed(optional(cursor)), ...anyFields },
  },
  // Conditions of a task before registration. Guests are not registered for any task.
  'GET tradingBotApiHost/bonus/task/{id}/': {
    isPathAssumed: true,
    tokens: ['Access', 'None'],
    query: {},
    response: taskState,
  },
  'POST tradingBotApiHost/bonus/task/{id}/register/': {
    isPathAssumed: true,
    tokens: 'Access',
    body: {},
    response: { ...taskState, failed_reason: optional(anyText) },
  },
  // Registers for the task and collects the bonus. With hm_order_id, the request has failed although both flags are true: the
  // bonus was already used, for that bot.
  'POST tradingBotApiHost/bonus/task/{id}/': {
    isPathAssumed: true,
    tokens: 'Access',
    body: {},
    response: {
      register_success: boolean,
      collect_success: boolean,
      user_bonus_id: optional(anyText),
      hm_order_id: optional(anyText),
      failed_info: optional({
        register_fail_reason: optional(anyText),
        collect_fail_reason: optional(anyText),
      }),
    },
  },
  // sendable: the bonus can be collected now. Otherwise, fail_reason says why not.
  'GET tradingBotApiHost/bonus/{id}/task_state/': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      ...taskState,
      sendable: boolean,
      fail_reason: assumed(optional(anyText)),
      conditions: assumed(
        optional(
          listOf(
            allAssumed({
              type: oneOf('deposit_first', 'deposit_cumulative'),
              coin: text,
              amount: coinAmount,
              reached: coinAmount,
            }),
          ),
        ),
      ),
    },
  },
  'POST tradingBotApiHost/bonus/{id}/collect/': {
    isPathAssumed: true,
    tokens: 'Access',
    body: {},
    response: {
      collect_success: assumed(boolean),
      collect_fail_reason: assumed(optional(anyText)),
      bonus: assumed(optional(bonus)),
    },
  },
  'GET tradingBotApiHost/bonus/{id}/': { tokens: 'Access', query: {}, response: bonus },
  // By reason, then by language: {"1008_error_name": {"en": "…"}}
  'GET configHost/bonus_reason_texts.json': {
    isPathAssumed: true,
    tokens: 'None',
    query: {},
    response: anyFields,
  },

  // Message types that the user receives. Some can't be disabled.
  'GET kolTApi/notification_setting': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      list: assumed(listOf(allAssumed({ message_type: messageKinds, is_on: boolean, is_fixed: boolean }))),
    },
  },
  'POST kolTApi/notification_setting': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { message_type: messageKinds, is_on: boolean },
  },
  // Token for the support chat. Without one, the chat receives the user's name and email instead.
  'GET accountServiceHost/user/support_chat_token': {
    isPathAssumed: true,
    tokens: 'Access without Bearer',
    query: {},
    response: { jwt_token: assumed(optional(anyText)) },
  },

  'GET activityApiHost/activity-api/common/activity_list': {
    tokens: 'None',
    query: { group_id: 'TradFi', app_lang: text },
    response: {
      list: optional(
        listOf({
          activity_id: assumed(text),
          ...offer,
          start_time: assumed(optional(timestampMs)),
          end_time: assumed(optional(timestampMs)),
        }),
      ),
    },
  },
};

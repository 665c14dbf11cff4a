import { defineRecord, rawValue } from '@/network/answer/fields';

/** `strategy_state` of an ended dual investment bot. */
export const closedStrategyState = 'closed';

/** Reads a bot that lends funds at an external exchange (a "certificate"). Its values stay as the server sends them. */
export const _convertToBitfinexCertificateOrderInfo = defineRecord({
  side: rawValue,
  product_id: rawValue,
  enable_recur: rawValue,
  init_amount: rawValue,
  reason_by: rawValue,
  status: rawValue,
  effective_duration: rawValue,
  lock_days: rawValue,
  settlement_time_of_day: rawValue,
  external_id: rawValue,
  default_enable_recur: rawValue,
  hm_order_seq: rawValue,
  issue_profit_count: rawValue,
  issue_profit_amount: rawValue,
  round: rawValue,
  effective_time: rawValue,
  maturity_time: rawValue,
  current_apy: rawValue,
  next_issue_profit_timestamp: rawValue,
  next_recur_timestamp: rawValue,
  profit_delta: rawValue,
});

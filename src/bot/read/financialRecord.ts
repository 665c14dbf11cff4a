import type { Data } from '@/network/answer/fields';

/** `strategy_state` of an ended dual investment bot. */
export const closedStrategyState = 'closed';

const certificateFields = [
  'side',
  'product_id',
  'enable_recur',
  'init_amount',
  'reason_by',
  'status',
  'effective_duration',
  'lock_days',
  'settlement_time_of_day',
  'external_id',
  'issue_profit_count',
  'issue_profit_amount',
  'round',
  'effective_time',
  'maturity_time',
  'current_apy',
  'next_issue_profit_timestamp',
  'next_recur_timestamp',
  'default_enable_recur',
  'hm_order_seq',
  'profit_delta',
] as const;
export type CertificateOrder = Record<(typeof certificateFields)[number], unknown>;

/** Reads a bot that lends funds at an external exchange (a "certificate"). Its values stay as the server sends them. */
export const _convertToBitfinexCertificateOrderInfo = (data: Data) =>
  Object.fromEntries(certificateFields.map((name) => [name, data[name]])) as CertificateOrder;

import { hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';

interface SharedProfitQuery {
  hm_order_id: string;
  page_token?: string;
  limit?: number;
}

/** Profit shares that `hm_order_id`, a copy of signals, has paid to its leader, by period. */
export const querySharedProfitRecords = ({ hm_order_id, ...page }: SharedProfitQuery) =>
  sendQuery(
    `${hosts().tradingBotApiHost}/smart_copy/${hm_order_id}/period_shared_profit_records/`,
    omitEmptyFields(page),
  );

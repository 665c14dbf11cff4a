import { map } from 'rxjs';
import { convertAll } from '@/bot/list/listRequests';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';

// Currently unused by pages. The server supports these requests.

/** The user's copies of the bot `hm_order_id`, or only the copy `copy_trade_hm_order_id`. */
export const queryOrderByCopyOrderIdV2 = (
  hm_order_id: string,
  hm_order_type: string,
  copy_trade_hm_order_id?: string,
) =>
  sendQuery(`${hosts().kolTApi}/copy_trade_list_v2`, {
    hm_order_id,
    hm_order_type,
    ...omitEmptyFields({ copy_trade_hm_order_id }),
  }).pipe(map((response) => convertAll(response ?? [])));

/** Profit shares that `hm_order_id`, a copy of signals, has paid to its leader, by period. */
export const querySharedProfitRecords = ({
  hm_order_id,
  ...page
}: {
  hm_order_id: string;
  page_token?: string;
  limit?: number;
}) =>
  sendQuery(
    `${hosts().tradingBotApiHost}/smart_copy/${hm_order_id}/period_shared_profit_records/`,
    omitEmptyFields(page),
  ).pipe(map(toRecordOrEmpty));

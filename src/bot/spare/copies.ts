import { map } from 'rxjs';
import { convertAll } from '@/bot/list/listRequests';
import { dataOf } from '@/network/answer/fields';
import { given, hosts, question } from '@/network/request/ask';

// Currently unused by pages. The server supports these requests.

/** The user's copies of a bot, or a single one. */
export const queryOrderByCopyOrderIdV2 = (
  hm_order_id: string,
  hm_order_type: string,
  copy_trade_hm_order_id?: string,
) =>
  question(`${hosts().kolTApi}/copy_trade_list_v2`, {
    hm_order_id,
    hm_order_type,
    ...given({ copy_trade_hm_order_id }),
  }).pipe(map((answer) => convertAll(answer ?? [])));

/** Profit shares that a copy of signals has paid to its leader, by period. */
export const querySharedProfitRecords = ({
  hm_order_id,
  ...page
}: {
  hm_order_id: string;
  page_token?: string;
  limit?: number;
}) =>
  question(
    `${hosts().tradingBotApiHost}/smart_copy/${hm_order_id}/period_shared_profit_records/`,
    given(page),
  ).pipe(map(dataOf));

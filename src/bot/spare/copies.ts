// Interface of bots, which no page uses at present. The server supports these requests.

import { map } from 'rxjs';
import { convertBots } from '@/bot/list/listRequests';
import { hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';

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
  }).pipe(map((response) => convertBots(response ?? [])));

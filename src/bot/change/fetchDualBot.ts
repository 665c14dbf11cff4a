import { map } from 'rxjs';
import { botOrders } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { earnService } from '@/earn/requests/olderService';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';

/**
 * Loads a bot for dual investments. These have a service of their own, whose response only contains what other services return as
 * `hm_order_data`. The fields around it are taken from the list of bots, or from the response if the list lacks them.
 */
export const fetchDualBot = (id: string) =>
  earnService('dual_auto')
    .ask('invest/', { hm_order_id: id })
    .pipe(
      map(toRecordOrEmpty),
      map((data) => {
        const listed = botOrders.get(id)?.originOrderData;
        const fieldsWithoutList = {
          ...data,
          // The response contains the currency of the price index, such as "USDXO" for dollars. The list has a coin, such as USDT.
          quote: getAppropriateQuote(toOptionalText(data.quote) ?? ''),
          // The response lacks the type of copies. `copy_from` is the id of the copied bot.
          copy_type: data.copy_from ? 'copy_trade' : undefined,
        };
        // Both change while the bot runs, so the values of the list can be outdated.
        const { note, close_time } = data;
        // Like in the list, `hm_order_data` keeps the currency of the index. The response lacks the leader's name.
        const { kol_nickname } = toRecordOrEmpty(listed?.hm_order_data);
        const hm_order_data = { kol_nickname, ...data };
        return convertToExchangeOrder({ ...fieldsWithoutList, ...listed, note, close_time, hm_order_data });
      }),
    );

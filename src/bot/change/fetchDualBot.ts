import { map } from 'rxjs';
import { botOrders } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { earnService } from '@/earn/requests/olderService';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';

/**
 * Loads a bot for dual investments. These have a service of their own, whose response only contains what other services return as
 * `hm_order_data`. The fields around it are taken from the list of bots, if it was loaded.
 */
export const fetchDualBot = (id: string) =>
  earnService('dual_auto')
    .ask('invest/', { hm_order_id: id })
    .pipe(
      map(toRecordOrEmpty),
      map((data) => {
        const listed = botOrders.get(id)?.originOrderData;
        // Taken from the response instead of the list, where they can be outdated: both change while the bot runs.
        const { note, close_time } = data;
        // The response contains the currency of the price index, which can differ from the invested one.
        const quote = getAppropriateQuote(toOptionalText(data.quote) ?? '');
        // The response lacks the leader's name and, for copies with a leader (`copy_from`), the type.
        const { kol_nickname } = toRecordOrEmpty(listed?.hm_order_data);
        const copy_type = data.copy_from ? 'copy_trade' : undefined;
        const hm_order_data = { kol_nickname, ...data };
        return convertToExchangeOrder({
          ...data,
          quote,
          copy_type,
          ...listed,
          note,
          close_time,
          hm_order_data,
        });
      }),
    );

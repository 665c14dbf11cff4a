/*
 * Describes a cached query for the picture behind a poster, keyed by the bot's type and the bot it
 * copies. The request is sent without authentication.
 */
import { map } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import { toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

/** Background of posters for copies of a leader's bot. Null if there is none. */
export const posterBackground = ({
  orderType: hm_order_type,
  copyFrom: copy_from,
}: Pick<ExchangeOrder, 'orderType' | 'copyFrom'>): ServerQuery<string | null> => ({
  key: ['posterBackground', hm_order_type, copy_from],
  // An answer without a usable image gives an empty list, whose first item is undefined. It
  // becomes null, to differ from a query that is still loading.
  queryFn: () =>
    sendQuery(
      `${hosts().kolTApi}/copy_trade/share_background_image`,
      { hm_order_type, copy_from },
      { authType: AuthType.None },
    ).pipe(map((response) => trustedImageUrls([toRecordOrEmpty(response).background_image])[0] ?? null)),
});

import { map } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import { dataOf } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';

/** The picture behind posters of a leader's copies, where the exchange has one for them. */
export const posterBackground = ({
  orderType: hm_order_type,
  copyFrom: copy_from,
}: Pick<ExchangeOrder, 'orderType' | 'copyFrom'>): Question<string | null> => ({
  key: ['posterBackground', hm_order_type, copy_from],
  ask: () =>
    question(
      `${hosts().kolTApi}/copy_trade/share_background_image`,
      { hm_order_type, copy_from },
      { authType: AuthType.None },
    ).pipe(map((answer) => trustedImageUrls([dataOf(answer).background_image])[0] ?? null)),
});

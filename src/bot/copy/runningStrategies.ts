import { map } from 'rxjs';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { displayedPairAndTrend } from '@/bot/read/displayedPair';
import { isOrderType } from '@/bot/read/innerRecords';
import { type Data, requireList, toNumberOrNaN, toOptionalText } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

/** One of the bots that a lead trader runs within a published bot. Copies can start with it immediately. */
export interface Strategy {
  id: string;
  type: ExchangeOrderType;
  /** The displayed pair: inverted for coin-margined pairs, as is `trend`. */
  base: string;
  quote: string;
  /** Fraction of the leader's invested funds: 0.3 is 30%. */
  share: number;
  /** Only for futures and leveraged bots, like `leverage`. */
  trend?: string;
  leverage?: string;
}

const toStrategy = (row: Data): Strategy[] => {
  const [id, type] = [toOptionalText(row.hm_order_id), row.hm_order_type];
  if (!id || !isOrderType(type)) return [];
  const [base = '', leverage] = [toOptionalText(row.base), toOptionalText(row.leverage)];
  // Ordinary spot grids are stored as "long" with a leverage of 1.
  const hasSide = base.endsWith('.PERP') || Number(leverage) > 1;
  return [
    {
      id,
      type,
      ...displayedPairAndTrend(
        base,
        toOptionalText(row.quote) ?? '',
        hasSide ? toOptionalText(row.trend) : undefined,
      ),
      share: toNumberOrNaN(row.ratio),
      leverage: hasSide ? leverage : undefined,
    },
  ];
};

/** Strategies that are running in a published bot. */
export const runningStrategies = ({
  id,
  type,
}: Pick<PublishedBot, 'id' | 'type'>): ServerQuery<Strategy[]> => ({
  key: ['runningStrategies', type, id],
  queryFn: () =>
    sendQuery(
      `${hosts().kolTApi}/trading_bot/opening_sub_order_list`,
      { hm_order_id: id, hm_order_type: type },
      { authType: AuthType.None },
    ).pipe(map((response) => requireList(response, 'list').flatMap(toStrategy))),
});

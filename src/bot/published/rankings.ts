import { map } from 'rxjs';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { Question } from '@/network/query/cache';
import { requestBotPoolData } from '@/trade_api/forms/botPool';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import { isOrderKind } from '@/trade_api/orders/innerRecords';

/** A bot that its owner lets others copy, as a list tells of it. */
export interface ListedBot {
  id: string;
  type: ExchangeOrderType;
  name: string;
  leader: string;
  base: string;
  quote: string;
  startTime: number;
  /** Of what was invested, 0.05 for 5%. */
  gain: number;
  copies: number;
}

const toListed = (row: Data): ListedBot[] => {
  const { hm_order_id, hm_order_type: type, base, quote } = row;
  const id = textOf(hm_order_id);
  if (!id || !isOrderKind(type)) return [];
  return [
    {
      id,
      type,
      name: textOf(row.bot_name) ?? '',
      leader: textOf(row.nickname) ?? '',
      base: textOf(base) ?? '',
      quote: textOf(quote) ?? '',
      startTime: numberOf(row.create_time),
      gain: numberOf(row.profit_ratio),
      copies: numberOf(row.copy_count),
    },
  ];
};

/** All that can be copied now, what has gained most first. */
export const publishedBots = (): Question<ListedBot[]> => ({
  key: ['publishedBots'],
  ask: () =>
    requestBotPoolData('').pipe(
      map((rows) =>
        recordsOf(rows)
          .flatMap(toListed)
          .toSorted((a, b) => b.gain - a.gain),
      ),
    ),
});

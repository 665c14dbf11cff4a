import { recordsKeyOf } from '@/bot/change/changeBot';
import { useQuery } from '@/network/query/useQuery';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { rounds } from './rounds';

/** The rounds in which a bot trades now, and the last ones before. */
export const useLatestRounds = (bot: Pick<ExchangeOrder, 'id' | 'orderType'>, isVisible: boolean) =>
  useQuery({
    key: [...recordsKeyOf(bot.id), 'latestRounds', bot.orderType],
    ask: () => rounds(bot),
    enabled: isVisible,
    pollEvery: 5000,
  });

import { useLatestRounds } from '@/bot/detail/records/useLatestRounds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { useLatestPrice } from '@/market/ticker/latestPrice';

/** Current position of a bot. Undefined if it has none, and while loading: then `isKnown` is false. */
export const useBotPosition = (bot: ExchangeOrder, isVisible: boolean) => {
  const { data, error, refetch } = useLatestRounds(bot, isVisible);
  const latest = data?.[0];
  const price = useLatestPrice(latest ?? bot);
  const position = detailOf(bot).position?.(bot, latest, price);
  return { position, isKnown: data !== undefined, error: data ? undefined : error, refetch };
};

import type { Round } from '@/bot/detail/records/rounds';
import { useLatestRounds } from '@/bot/detail/records/useLatestRounds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { useLatestPrice } from '@/market/ticker/latestPrice';

/**
 * Open position of a bot. Undefined if it has none, and while loading: then `isKnown` is false. With positions in several coins,
 * it is the latest one, or the one that `seen` identifies.
 */
export const useBotPosition = (
  bot: ExchangeOrder,
  isVisible: boolean,
  seen?: Pick<Round, 'round' | 'base'>,
) => {
  const { data, error, refetch } = useLatestRounds(bot, isVisible);
  const openRound = data?.find(
    ({ isFinished, round, base }) => !isFinished && (!seen || (round === seen.round && base === seen.base)),
  );
  const price = useLatestPrice(openRound ?? bot);
  const position = detailOf(bot).position?.(bot, openRound, price);
  return { position, isKnown: data !== undefined, error: data ? undefined : error, refetch };
};

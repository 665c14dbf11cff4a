import { coinsWithoutRound } from '@/bot/detail/openPosition';
import type { Round } from '@/bot/detail/records/rounds';
import { useLatestRounds } from '@/bot/detail/records/useLatestRounds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { useLatestPrice } from '@/market/ticker/latestPrice';

/**
 * Open position of a bot. With positions in several coins, it is the latest one, or the one that `seen` identifies. An undefined
 * `position` only means that the bot has none if `isKnown` is true.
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
  // The bot's record can be newer than the list of rounds, and contain a position whose round isn't in the list yet.
  const missingCoins = bot.exchangeSCOrder && data ? coinsWithoutRound(bot.exchangeSCOrder, data) : [];
  const isMissing = missingCoins.some((coin) => !seen || coin === seen.base);
  return {
    position,
    isKnown: data !== undefined && (position !== undefined || !isMissing),
    isLoading: !data && !error,
    error: data ? undefined : error,
    refetch,
  };
};

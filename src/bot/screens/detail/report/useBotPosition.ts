import { heldCoinsOf } from '@/bot/detail/openPosition';
import type { Round } from '@/bot/detail/records/rounds';
import { useLatestRounds } from '@/bot/detail/records/useLatestRounds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { useLatestPrice } from '@/market/ticker/latestPrice';

/**
 * Open position of a bot. With positions in several coins, it is the latest one, or the one that `seen` identifies. If it is
 * undefined, the bot has none if `isKnown` is true.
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
  // Frequent rounds of one coin can fill the first page, which then lacks the open round of another.
  const heldCoins = bot.exchangeSCOrder ? heldCoinsOf(bot.exchangeSCOrder) : [];
  const hasLatestRounds = (rounds: readonly Round[]) =>
    heldCoins
      .filter((coin) => !seen || coin === seen.base)
      .every((coin) => rounds.some(({ base }) => base === coin));
  return {
    position,
    isKnown: data !== undefined && (position !== undefined || hasLatestRounds(data)),
    isLoading: !data && !error,
    error: data ? undefined : error,
    refetch,
  };
};

import { coinsWithoutRound } from '@/bot/detail/openPosition';
import type { Round } from '@/bot/detail/records/rounds';
import { useLatestRounds } from '@/bot/detail/records/useLatestRounds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { useLatestPrice } from '@/market/ticker/latestPrice';

/**
 * Open position of a bot, which is the unfinished one of its rounds: a round lasts from opening a position to closing it. Bots that
 * follow signals can have positions in several coins. By default, the latest one is returned, or else the `selected` one.
 *
 * An undefined `position` only means that the bot has none if `isKnown` is true.
 */
export const useBotPosition = (
  bot: ExchangeOrder,
  { isVisible, selected }: { isVisible: boolean; selected?: Pick<Round, 'round' | 'base'> },
) => {
  const { data, error, refetch } = useLatestRounds(bot, isVisible);
  const isSelected = ({ round, base }: Round) =>
    !selected || (round === selected.round && base === selected.base);
  const openRound = data?.find((round) => !round.isFinished && isSelected(round));
  const price = useLatestPrice(openRound ?? bot);
  const position = detailOf(bot).position?.(bot, openRound, price);
  // The bot's record can be newer than the list of rounds, and contain a position whose round isn't in the list yet.
  const missingCoins = bot.exchangeSCOrder && data ? coinsWithoutRound(bot.exchangeSCOrder, data) : [];
  const isMissing = missingCoins.some((coin) => !selected || coin === selected.base);
  return {
    position,
    isKnown: data !== undefined && (position !== undefined || !isMissing),
    isLoading: !data && !error,
    error: data ? undefined : error,
    refetch,
  };
};

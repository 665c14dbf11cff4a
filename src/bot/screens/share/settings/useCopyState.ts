import { canBeCopiedAfterClose } from '@/bot/change/publish/copyRules';
import type { PublishableBot, SavedCopyOffer } from '@/bot/change/publish/publishing';
import { followersQuery } from '@/bot/detail/followers';
import { useBotOrder } from '@/bot/live/botOrders';
import { useLiveBots } from '@/bot/live/useLiveBots';
import { isBotOffered } from '@/bot/published/expertBots';
import { ownBotQuery } from '@/bot/screens/components/ownBotQuery';
import { isInviteOnly } from '@/bot/share/sharedBot';
import { useCanReadRecords } from '@/market/catalogue/useSymbols';
import { useQuery } from '@/network/query/useQuery';

interface Options {
  /** Current user, who owns the bot. */
  userId: string;
  /** The bot is a copy itself, so other users can't copy it. */
  isCopy: boolean;
  /** Terms for copies as stored by the server. Undefined while loading. */
  savedOffer: SavedCopyOffer | undefined;
}

/** Whether other users can copy a bot, for the page on which its owner sets the terms. */
export const useCopyState = (bot: PublishableBot, { userId, isCopy, savedOffer }: Options) => {
  const { data: needsInvitation } = useQuery({
    ...isInviteOnly({ id: bot.id, type: bot.orderType }),
    enabled: savedOffer !== undefined,
  });
  const { data: hasFollowers } = useQuery({
    ...followersQuery(bot),
    enabled: savedOffer !== undefined && !isCopy,
  });
  const { data: isListed } = useQuery({
    ...isBotOffered({ id: bot.id, type: bot.orderType }, userId),
    enabled: savedOffer !== undefined && !isCopy,
  });
  // The bot can end while the page is open.
  useLiveBots();
  useQuery({ ...ownBotQuery(bot), enabled: useCanReadRecords() });
  const hasEnded = useBotOrder(bot.id)?.isRunning === false;
  const isPublished = hasFollowers === true || isListed === true;
  return {
    /** Only users whom the owner has invited can copy the bot. Undefined while loading. */
    needsInvitation,
    /** The bot was published before: it is in the owner's public list, or has followers. */
    isPublished,
    canBePublished: !isPublished && !hasEnded,
    /** False if the bot has ended, and its terms don't allow copies after that. */
    acceptsCopies: !hasEnded || (savedOffer !== undefined && canBeCopiedAfterClose(bot, savedOffer)),
  };
};

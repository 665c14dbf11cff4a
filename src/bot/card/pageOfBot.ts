import type { MainRouterName } from '@/base/route/names';
import { listingOf } from '@/bot/list/listings';
import { botOrders } from '@/bot/live/botOrders';
import { isLockFund } from '@/bot/published/lockFund/checkIsGridV4Eb';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { flag } from '@/network/answer/fields';
import { botData, isClosing } from './botState';

/** Parameters of the public page of a copied bot. */
export interface BotDetailParams {
  /** Id of the copied bot, or of the user's own lending bot if that copies none. */
  hmOrderId?: string;
  hmOrderType: string;
  /** Initially selected tab: 0 for the bot, 1 for the user's copies of it. */
  defaultIndex?: number;
  /** Id of the user's copy. */
  followOrderId?: string;
  /** Id of the user's own lending bot. */
  subOrderId?: string;
  /** Route of the public page if it isn't `BotFeedDetail`. */
  pageName?: string;
}

interface BotPage {
  name: MainRouterName;
  params: Record<string, unknown>;
}

const publishedCopyType = 'copy_trade';

/** Whether a bot is a strategy of the user's copy bot, so that only its leader can change it. */
export const isCopiedStrategy = ({
  copy_bot_order_id: id,
}: Pick<ExchangeOrder, 'copy_bot_order_id'>): boolean => {
  if (id === undefined) return false;
  // A copy bot, or the user's own leading bot. If it isn't loaded, it counts as a copy bot.
  const parentBot = botOrders.get(id);
  return parentBot === undefined || isFollow(parentBot);
};

/** Whether the user can change a bot: it runs, isn't closing, and isn't a strategy of a copy bot. */
export const canBeChanged = (bot: ExchangeOrder): boolean =>
  bot.isRunning && !isClosing(bot) && !isCopiedStrategy(bot);

/** Leaders can hide the settings of their bots from followers. */
export const areRangesHidden = (bot: ExchangeOrder): boolean =>
  (isFollow(bot) || isCopiedStrategy(bot)) && flag().read(botData(bot).parameter_hidden);

/** Link from a user's copy to the public page of the original, or undefined. The flags are described in `Listing`. */
export const publicPageOf = (bot: ExchangeOrder): BotDetailParams | undefined => {
  const { id, orderType: hmOrderType, copyFrom: hmOrderId, isRunning } = bot;
  // Long-term grids whose coin balance is part of their result have a public page of their own kind.
  if (isLockFund(bot)) return { hmOrderId, hmOrderType, pageName: 'EBBotFeedDetail' };
  const leaderPage = { hmOrderId, hmOrderType, defaultIndex: 1 };
  const { publicPageLink, hasOwnPublicPage, sendsCopyId } = listingOf(hmOrderType) ?? {};
  // Most copies only have the link while they run.
  if (!isRunning && publicPageLink !== 'always') return undefined;
  // Lending bots have a public page even if they copy no other bot.
  if (hasOwnPublicPage) return { ...leaderPage, hmOrderId: hmOrderId ?? id, subOrderId: id };
  // Bots that can only be opened by a shared link have no public page, and neither have preset grids (`FUTURES_MOON`).
  if (!hmOrderId || bot.copyType !== publishedCopyType) return undefined;
  if (bot.exchangeGridV4FuturesOrder?.cate_type === 'FUTURES_MOON') return undefined;
  return sendsCopyId ? { ...leaderPage, followOrderId: id } : leaderPage;
};

/** Route and parameters of the page for the user's own bot. */
export const pageOfBot = (bot: ExchangeOrder): BotPage => {
  const { id, orderType } = bot;
  const botDetailParams = publicPageOf(bot);
  const { page = 'gridProDetail', isOlderPage } = listingOf(orderType) ?? {};
  return {
    name: page,
    params: {
      ...(isOlderPage ? { hm_order_id: id, hm_order_type: orderType } : { orderId: id, orderType }),
      ...(botDetailParams && { botDetailParams }),
    },
  };
};

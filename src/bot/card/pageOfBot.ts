import type { MainRouterName } from '@/base/route/names';
import { listingOf } from '@/bot/list/listings';
import { botOrders } from '@/bot/live/botOrders';
import { isLockFund } from '@/bot/published/lockFund/checkIsGridV4Eb';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { flag } from '@/network/answer/fields';
import { botData, isClosing } from './botState';

/** Parameters of the public page to which one of the user's bots links. */
export interface BotDetailParams {
  /** Id of the bot on that page: the copied bot, or the user's own lending bot if it copies none. */
  hmOrderId?: string;
  hmOrderType: string;
  /** Initially selected tab: 0 for the bot, 1 for the user's copies of it. */
  defaultIndex?: number;
  /** Id of the user's copy. Lending bots have `subOrderId` instead. */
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

/** Whether a bot copies one that has a public page. Preset grids have none, and neither have bots that are shared by a link only. */
const copiesPublicBot = ({ copyFrom, copyType, exchangeGridV4FuturesOrder }: ExchangeOrder): boolean => {
  const isPresetGrid = exchangeGridV4FuturesOrder?.cate_type === 'FUTURES_MOON';
  return Boolean(copyFrom) && copyType === publishedCopyType && !isPresetGrid;
};

/** Link from the user's own bot to a public page, usually that of the copied bot. Undefined if there is none. */
export const publicPageOf = (bot: ExchangeOrder): BotDetailParams | undefined => {
  const { id, orderType: hmOrderType, copyFrom, isRunning } = bot;
  // Lock-fund grids, a kind of long-term grid, have another public page.
  if (isLockFund(bot)) return { hmOrderId: copyFrom, hmOrderType, pageName: 'EBBotFeedDetail' };
  const publicPage = listingOf(hmOrderType)?.publicPage;

  // A copy of a single bot loses the link when it ends. A copy of all bots of a trader keeps it.
  const keepsLink = publicPage === 'ofLeaderForever';
  if (!isRunning && !keepsLink) return undefined;

  // Lending bots have a public page even if they copy no other bot.
  const isLendingBot = publicPage === 'ofLeaderOrOwn';
  if (isLendingBot) return { hmOrderId: copyFrom ?? id, hmOrderType, defaultIndex: 1, subOrderId: id };

  if (!copiesPublicBot(bot)) return undefined;
  const copiedBotPage = { hmOrderId: copyFrom, hmOrderType, defaultIndex: 1 };
  const needsIdOfCopy = publicPage === 'ofLeaderWithCopy';
  return needsIdOfCopy ? { ...copiedBotPage, followOrderId: id } : copiedBotPage;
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

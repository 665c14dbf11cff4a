import type { MainRouterName } from '@/base/route/names';
import { listingOf } from '@/bot/list/listings';
import { botOrders } from '@/bot/live/botOrders';
import { isLockFund } from '@/bot/published/lockFund/checkIsGridV4Eb';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { flag } from '@/network/answer/fields';
import { botData } from './life';

/** Leads from a copied bot to the public page of the one that it follows. */
export interface BotDetailParams {
  hmOrderId?: string;
  hmOrderType: string;
  /** The tab with which that page opens. */
  defaultIndex?: number;
  /** The user's own bot. */
  followOrderId?: string;
  subOrderId?: string;
  pageName?: string;
}

interface BotPage {
  name: MainRouterName;
  params: Record<string, unknown>;
}

const published = 'copy_trade';

/** Whether a bot does what a leader does, as a part of a copy. The strategies of one's own leading bot don't. */
export const isLed = ({ copy_bot_order_id: id }: ExchangeOrder): boolean => {
  const whole = id === undefined ? undefined : botOrders.get(id);
  return id !== undefined && (whole === undefined || isFollow(whole));
};

/** The leader of a copied bot can keep its settings to himself. */
export const hidesRanges = (bot: ExchangeOrder): boolean =>
  isFollow(bot) && flag().read(botData(bot).parameter_hidden);

/** The public page of the bot that a copy was made from. A copy bot always leads there, others only while they run. */
export const publicPageOf = (bot: ExchangeOrder): BotDetailParams | undefined => {
  const { id, orderType: hmOrderType, copyFrom: hmOrderId, isRunning } = bot;
  if (isLockFund(bot)) return { hmOrderId, hmOrderType, pageName: 'EBBotFeedDetail' };
  const follows = { hmOrderId, hmOrderType, defaultIndex: 1 };
  const { leader, isNamedToLeader } = listingOf(hmOrderType) ?? {};
  if (!isRunning && leader !== 'always') return undefined;
  if (leader === 'loan') return { ...follows, hmOrderId: hmOrderId ?? id, subOrderId: id };
  // A bot that was shared by its link alone has no public page.
  if (!hmOrderId || bot.copyType !== published) return undefined;
  if (bot.exchangeGridV4FuturesOrder?.cate_type === 'FUTURES_MOON') return undefined;
  return isNamedToLeader ? { ...follows, followOrderId: id } : follows;
};

/** Where a bot's own page is, and what it is opened with. */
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

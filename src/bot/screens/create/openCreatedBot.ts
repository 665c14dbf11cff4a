import { currentForm } from '@/base/route/currentForm';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { TradeBotPageTabName } from '@/base/route/names';
import { navigationContainerRef } from '@/base/route/navigation';
import type { CreateBotParams } from '@/bot/create/createParams';
import { setBotFilterInfo } from '@/bot/list/botFilter';

/**
 * Navigates from the form of a new bot to the list of running bots. If the new bot is a lead bot, or a strategy within one,
 * `leadBot` is set, and its page opens instead. Returns false if the user has left the form already.
 */
export const openCreatedBot = (leadBot: CreateBotParams['copyBot'], form = currentForm()): boolean => {
  if (!leadBot) {
    const wasFormOpen = form.leaveFor('main', {
      screen: 'TRADE',
      params: { tab: TradeBotPageTabName.botOrderList, status: 'running' },
    });
    if (wasFormOpen) {
      // Resets the filter, so that the list contains the new bot.
      setBotFilterInfo({ orderType: 'all', orderPairType: 'all' });
      initialRouteNameInfo.tradeBot = TradeBotPageTabName.botOrderList;
    }
    return wasFormOpen;
  }
  const { id: orderId, orderType } = leadBot;
  const page = 'AutoCopyBotOrderDetail';
  const isOpen = navigationContainerRef.getRootState()?.routes.some(({ name }) => name === page);
  // `followOrderDetail` names the tab to open: as `screen` for a page that is already open, as `initialRouteName` for a new one. At
  // present the page has no tab of this name, so it opens its first one.
  const tab = isOpen ? { screen: 'followOrderDetail' } : { initialRouteName: 'followOrderDetail' };
  return form.leaveFor(page, { orderId, orderType, ...tab });
};

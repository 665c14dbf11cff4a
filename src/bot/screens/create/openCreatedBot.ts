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
  if (leadBot) {
    const page = 'AutoCopyBotOrderDetail';
    const isOpen = navigationContainerRef.getRootState()?.routes.some(({ name }) => name === page);
    // Requests the tab with the lead bot's report. The page has no tab of this name, but opens the report for unknown names.
    const tab = isOpen ? { screen: 'followOrderDetail' } : { initialRouteName: 'followOrderDetail' };
    return form.leaveFor(page, { orderId: leadBot.id, orderType: leadBot.orderType, ...tab });
  }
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
};

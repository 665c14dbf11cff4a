import { currentForm } from '@/base/route/currentForm';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { TradeBotPageTabName } from '@/base/route/names';
import { navigationContainerRef } from '@/base/route/navigation';
import type { CreateBotParams } from '@/bot/create/createParams';
import { setBotFilterInfo } from '@/bot/list/botFilter';

/**
 * Navigates from the form to the list with the new bot, or back to the lead bot that it was created for. Returns false if the
 * user has left the form already.
 */
export const openCreatedBot = (copyBot: CreateBotParams['copyBot'], form = currentForm()): boolean => {
  if (!copyBot) {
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
  const { id: orderId, orderType } = copyBot;
  const page = 'AutoCopyBotOrderDetail';
  const isOpen = navigationContainerRef.getRootState()?.routes.some(({ name }) => name === page);
  // A page that is open already switches to the tab, a new one starts with it.
  const tab = isOpen ? { screen: 'followOrderDetail' } : { initialRouteName: 'followOrderDetail' };
  return form.leaveFor(page, { orderId, orderType, ...tab });
};

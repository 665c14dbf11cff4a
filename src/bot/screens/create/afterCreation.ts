import { currentForm } from '@/base/route/currentForm';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { TradeBotPageTabName } from '@/base/route/names';
import { navigationContainerRef } from '@/base/route/navigation';
import type { CreateBotParams } from '@/bot/create/createParams';
import { setBotFilterInfo } from '@/bot/list/botFilter';

/**
 * Takes the user from the form to the new bot: into the list, or back to the copy bot that it was made for. Returns whether they
 * were still at the form.
 */
export const afterCreation = (copyBot: CreateBotParams['copyBot'], form = currentForm()): boolean => {
  if (!copyBot) {
    const wasHere = form.leaveFor('main', {
      screen: 'TRADE',
      params: {
        screen: 'bot',
        params: { screen: TradeBotPageTabName.botOrderList, params: { status: 'running' } },
      },
    });
    if (wasHere) {
      // Whatever the list was about last, the new bot stands in it.
      setBotFilterInfo({ orderType: 'all', orderPairType: 'all' });
      initialRouteNameInfo.tradeBot = TradeBotPageTabName.botOrderList;
    }
    return wasHere;
  }
  const { id: orderId, orderType } = copyBot;
  const page = 'AutoCopyBotOrderDetail';
  const isOpen = navigationContainerRef.getRootState()?.routes.some(({ name }) => name === page);
  const tab = isOpen ? { screen: 'followOrderDetail' } : { initialRouteName: 'followOrderDetail' };
  return form.leaveFor(page, { orderId, orderType, ...tab });
};

import { StackActions } from '@react-navigation/native';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { TradeBotPageTabName } from '@/base/route/names';
import { navigate, navigationContainerRef } from '@/base/route/navigation';
import type { CreateBotParams } from '@/bot/create/createParams';
import { setBotFilterInfo } from '@/bot/list/botFilter';

/** Takes the user to the new bot: into the list, or back to the copy bot that it was made for. */
export const afterCreation = (copyBot: CreateBotParams['copyBot']) => {
  if (!copyBot) {
    // Whatever the list was about last, the new bot stands in it.
    setBotFilterInfo({ orderType: 'all', orderPairType: 'all' });
    initialRouteNameInfo.tradeBot = TradeBotPageTabName.botOrderList;
    navigate('main', {
      screen: 'TRADE',
      params: {
        screen: 'bot',
        params: { screen: TradeBotPageTabName.botOrderList, params: { status: 'running' } },
      },
    });
    return;
  }
  const { id: orderId, orderType } = copyBot;
  const page = 'AutoCopyBotOrderDetail';
  const isOpen = navigationContainerRef.getRootState()?.routes.some(({ name }) => name === page);
  navigationContainerRef.dispatch(
    isOpen
      ? StackActions.popTo(page, { orderId, orderType, screen: 'followOrderDetail' })
      : StackActions.replace(page, { orderId, orderType, initialRouteName: 'followOrderDetail' }),
  );
};

import { navigate } from '@/base/route/navigation';
import { SetAppPreferences } from '@/order/choices/appPreferences';

/** Stop-limit orders are placed and listed on the spot page. */
export const goToStopLimit = () => {
  SetAppPreferences('spotOrderType', 'stop_limit_pro');
  navigate('main', {
    screen: 'TRADE_MANUAL',
    params: { screen: 'manual', params: { scrollToPosition: 'top', initSubTab: 'stopLimitPro' } },
  });
};

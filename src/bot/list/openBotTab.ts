import type { TradeBotPageTabName } from '@/base/route/names';
import { navigate } from '@/base/route/navigation';
import type { OrderListStatus } from './botFilter';

/** Opens a tab of the bot page. */
export const openBotTab = (screen: keyof typeof TradeBotPageTabName, params?: { status?: OrderListStatus }) =>
  navigate('main', { screen: 'TRADE', params: { screen: 'bot', params: { screen, params } } });

import type { TradeBotPageTabName } from '@/base/route/names';
import { navigate } from '@/base/route/navigation';
import type { OrderListStatus } from './botFilter';

/** Opens a tab of the bot page. */
export const openBotTab = (tab: keyof typeof TradeBotPageTabName, filter?: { status: OrderListStatus }) =>
  navigate('main', { screen: 'TRADE', params: { tab, ...filter } });

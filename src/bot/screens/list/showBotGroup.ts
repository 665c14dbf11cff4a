import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

/** Opens the choice of bots for a group: a new one, or one that is to be changed. */
export const showBotGroup = (group?: ExchangeOrder) =>
  openLazySheet(() => import('./BotOrderGroup'), { group }, '85%', { enableContentPanningGesture: false });

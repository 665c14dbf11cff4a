import { openSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

/** Opens the choice of bots for a group: a new one, or one that is to be changed. */
export const showBotGroup = (group?: ExchangeOrder) => {
  const close = openSheet(
    lazySheet(() => import('./BotOrderGroup'), { group, onDone: () => close() }),
    ['85%'],
    { enableContentPanningGesture: false },
  );
};

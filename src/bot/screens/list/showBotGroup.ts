import { openSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/** Opens the choice of bots for a new group. */
export const showBotGroup = () => {
  const close = openSheet(
    lazySheet(() => import('./BotOrderGroup'), { onDone: () => close() }),
    ['85%'],
    { enableContentPanningGesture: false },
  );
};

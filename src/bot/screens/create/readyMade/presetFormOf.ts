import { isFullyHedgingByOrder, isCoveredByCoins } from '@/bot/futuresGrid/orderMode';
import { areSettingsHidden } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { rangeOf } from '@/bot/screens/card/rangeOf';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { presetGrids } from './kind';

/**
 * Key of the form that creates a grid with the settings of `order`. Undefined for bots that can only be copied as a whole: those
 * with a hidden range or unknown direction, both kinds of hedged futures grids (see `isCoveredByCoins`), and bots other than grids.
 */
export const presetFormOf = (order: ExchangeOrder): string | undefined => {
  if (areSettingsHidden(order) || !rangeOf(order)) return undefined;
  const futures = order.exchangeGridV4FuturesOrder;
  // 'grid_v5' is also the kind of older spot grids.
  if (!futures) return kindOfOrder(order)?.key === 'grid_v5' ? presetGrids.rankedSpot : undefined;
  return isCoveredByCoins(futures) || isFullyHedgingByOrder(order) || futures.isTrendUnknown
    ? undefined
    : presetGrids.rankedFutures;
};

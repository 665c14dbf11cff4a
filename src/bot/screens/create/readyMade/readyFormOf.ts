import { hidesSettings } from '@/bot/published/publishedBot';
import { CateType } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { kindOfOrder } from '../botKinds';
import { givenGrids } from './kind';

/** The form in which a grid is started as it stands; nothing for one that only its leader's own copies can be like. */
export const readyFormOf = (order: ExchangeOrder): string | undefined => {
  if (hidesSettings(order)) return undefined;
  const futures = order.exchangeGridV4FuturesOrder;
  if (!futures) return kindOfOrder(order)?.key === 'grid_v5' ? givenGrids.rankedSpot : undefined;
  const isHedged = futures.customType === 'hedging' || futures.cate_type === CateType.FULLY_HEDGING;
  return isHedged ? undefined : givenGrids.rankedFutures;
};

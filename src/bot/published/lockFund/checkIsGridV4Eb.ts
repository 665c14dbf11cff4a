import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';

const types: ReadonlySet<string> = new Set([ExchangeOrderType.gridV4, ExchangeOrderType.gridV5]);

/** Whether a bot is a lock-fund grid: a long-term grid whose coin balance is part of its result. */
export const checkIsGridV4Eb = (botType: string, cateType?: string): boolean =>
  types.has(botType) && cateType === 'eb';

export const isLockFund = (bot: ExchangeOrder): boolean =>
  checkIsGridV4Eb(bot.orderType, gridSinceV4(bot)?.cate_type);

import type { LiveBot } from '@/bot/change/readBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** The records that `botSheet` passes to a form when it opens. */
export const formRecordsForTests = (bot: ExchangeOrder) => ({ order: bot as LiveBot, initialOrder: bot });

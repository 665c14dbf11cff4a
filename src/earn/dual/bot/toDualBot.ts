import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isDCAutoOrder } from './autoState';
import { type DualAutoBotOrder, readBot } from './autoTerms';

/** Parsed bots, as each price update passes the same records again. */
const parsedBots = new WeakMap<object, DualAutoBotOrder>();

/**
 * The dual investment bot in an entry of a mixed list. Undefined for other kinds, and for kinds that this version doesn't know.
 */
export const toDualBot = ({
  orderType,
  exchangeFinancialOrder: record,
}: Pick<ExchangeOrder, 'orderType' | 'exchangeFinancialOrder'>): DualAutoBotOrder | undefined => {
  if (!record || !isDCAutoOrder({ hm_order_type: orderType, ...record })) return undefined;
  const bot = parsedBots.get(record) ?? readBot(record);
  parsedBots.set(record, bot);
  return bot.sub_order_type === 'unknown' ? undefined : bot;
};

import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isDCAutoOrder } from './autoState';
import { type DualAutoBotOrder, readBot } from './autoTerms';

/** Each price asks for the same bots again. */
const known = new WeakMap<object, DualAutoBotOrder>();

/** What the service of dual investments tells of a bot among others; nothing of other kinds, and of those still to come. */
export const dualBotIn = ({
  orderType,
  exchangeFinancialOrder: told,
}: Pick<ExchangeOrder, 'orderType' | 'exchangeFinancialOrder'>): DualAutoBotOrder | undefined => {
  if (!told || !isDCAutoOrder({ hm_order_type: orderType, ...told })) return undefined;
  const bot = known.get(told) ?? readBot(told);
  known.set(told, bot);
  return bot.sub_order_type === 'unknown' ? undefined : bot;
};

import type { ParameterRow } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { parameterRows } from '@/earn/dual/strategies/parameterRows';

/** Selection criteria of a dual investment bot, without limits that aren't set. */
export const dualParameters = (bot: ExchangeOrder): ParameterRow[] => {
  const record = toDualBot(bot);
  return record ? parameterRows(record).filter(({ isSet }) => isSet) : [];
};

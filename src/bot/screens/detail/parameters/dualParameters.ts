import type { ParameterRow } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { parameterRows } from '@/earn/dual/strategies/parameterRows';

/** Parameters by which a dual investment bot selects products. Leaves out limits that aren't set. */
export const dualParameters = (bot: ExchangeOrder): ParameterRow[] => {
  const record = toDualBot(bot);
  return record ? parameterRows(record).filter(({ isSet }) => isSet) : [];
};

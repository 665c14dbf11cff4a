import type { ParameterRow } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { dualBotIn } from '@/earn/dual/bot/dualBotIn';
import { parameterRows } from '@/earn/dual/strategies/parameterRows';

/** By what a bot chooses its dual investments: limits that aren't set are none. */
export const dualParameters = (bot: ExchangeOrder): ParameterRow[] => {
  const record = dualBotIn(bot);
  return record ? parameterRows(record).filter(({ isSet }) => isSet) : [];
};

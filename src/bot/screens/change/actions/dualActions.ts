import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isCloseProcessing } from '@/earn/dual/bot/canResume';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { dualBotMenu } from '@/earn/views/dualBotMenu';
import type { Actions } from './actionParts';

/** Dual investment bots have their own service and menu. Notes are stored with those of the other bots. */
export const dualActions = (bot: ExchangeOrder): Actions => {
  const record = toDualBot(bot);
  return record ? dualBotMenu({ ...record, copy_from: bot.copyFrom, note: bot.note }) : [];
};

export const isDualBusy = (bot: ExchangeOrder): boolean => {
  const record = toDualBot(bot);
  return record !== undefined && isCloseProcessing(record);
};

import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isEndBeingNoted } from '@/earn/dual/bot/canResume';
import { dualBotIn } from '@/earn/dual/bot/dualBotIn';
import { dualBotMenu } from '@/earn/views/dualBotMenu';
import type { Actions } from './actionParts';

/** Dual investment bots have their own service and menu. Notes are stored with those of the other bots. */
export const ofDual = (bot: ExchangeOrder): Actions => {
  const record = dualBotIn(bot);
  return record ? dualBotMenu({ ...record, copy_from: bot.copyFrom, note: bot.note }) : [];
};

export const isDualBusy = (bot: ExchangeOrder): boolean => {
  const record = dualBotIn(bot);
  return record !== undefined && isEndBeingNoted(record);
};

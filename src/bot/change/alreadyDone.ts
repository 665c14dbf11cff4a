import { firstValueFrom } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isRefusal } from '@/network/request/isRefusal';
import type { Bot } from './changeBot';
import { readBot } from './readBot';

/** The bot already has the wanted state, for example due to another device. The message describes that state. */
export class AlreadyDoneError extends Error {}

/** Turns a refusal into an `AlreadyDoneError` error if the bot already has the wanted state. */
export const orAlreadyDone = async <Reply>(
  bot: Bot,
  request: Promise<Reply>,
  isAlreadyApplied: (latest: ExchangeOrder) => boolean | undefined,
  text: string,
): Promise<Reply> => {
  try {
    return await request;
  } catch (refusal) {
    const latest = isRefusal(refusal) ? await firstValueFrom(readBot(bot)).catch(() => undefined) : undefined;
    throw latest && isAlreadyApplied(latest) === true ? new AlreadyDoneError(text) : refusal;
  }
};

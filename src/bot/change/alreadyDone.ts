import { firstValueFrom } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isRejection } from '@/network/request/isRejection';
import type { Bot } from './changeBot';
import { readBot } from './readBot';

/**
 * The bot already has the requested state, for example due to another device. The message describes that state. Sheets close as
 * after a success.
 */
export class AlreadyDoneError extends Error {}

/**
 * Replaces a rejection by an `AlreadyDoneError` with this text if the bot already has the requested state. `isAlreadyApplied`
 * returns `undefined` if the record doesn't contain that state.
 */
export const orAlreadyDone = async <Response>(
  bot: Bot,
  request: Promise<Response>,
  isAlreadyApplied: (latest: ExchangeOrder) => boolean | undefined,
  text: string,
): Promise<Response> => {
  try {
    return await request;
  } catch (error) {
    const latest = isRejection(error) ? await firstValueFrom(readBot(bot)).catch(() => undefined) : undefined;
    throw latest && isAlreadyApplied(latest) === true ? new AlreadyDoneError(text) : error;
  }
};

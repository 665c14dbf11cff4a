import { firstValueFrom } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isRefusal } from '@/network/request/isRefusal';
import type { Bot } from './changeBot';
import { readBot } from './readBot';

/** The bot already has the wanted state, for example due to another device. The message describes that state. */
export class AlreadySo extends Error {}

/** Turns a refusal into an `AlreadySo` error if the bot already has the wanted state. */
export const unlessAlreadySo = async <Reply>(
  bot: Bot,
  request: Promise<Reply>,
  isSo: (latest: ExchangeOrder) => boolean | undefined,
  text: string,
): Promise<Reply> => {
  try {
    return await request;
  } catch (refusal) {
    const latest = isRefusal(refusal) ? await firstValueFrom(readBot(bot)).catch(() => undefined) : undefined;
    throw latest && isSo(latest) === true ? new AlreadySo(text) : refusal;
  }
};

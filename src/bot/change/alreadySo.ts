import { firstValueFrom } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isRefusal } from '@/network/request/isRefusal';
import type { Bot } from './changeBot';
import { readBot } from './readBot';

/** Somebody has done it elsewhere, or it has come about by itself: nothing is left to do. Its text says how things stand. */
export class AlreadySo extends Error {}

/** Sends a change. What is refused because the bot is so already ends in words, and not with the refusal's code. */
export const unlessAlreadySo = async <Reply>(
  bot: Bot,
  sending: Promise<Reply>,
  isSo: (latest: ExchangeOrder) => boolean | undefined,
  text: string,
): Promise<Reply> => {
  try {
    return await sending;
  } catch (refusal) {
    const latest = isRefusal(refusal) ? await firstValueFrom(readBot(bot)).catch(() => undefined) : undefined;
    throw latest && isSo(latest) === true ? new AlreadySo(text) : refusal;
  }
};

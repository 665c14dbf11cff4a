import { map, type Observable } from 'rxjs';
import { botQuestions } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { change } from '@/change/change';
import { reportOutcome } from '@/change/reportOutcome';
import { queries } from '@/network/query/queries';
import { isRefusal } from '@/network/request/isRefusal';
import { unlessAlreadySo } from './alreadySo';
import { botLockKey, inWords } from './changeBot';
import { type Judged, judgeNow } from './judgeNow';
import { whenBotIs } from './readBot';
import { warnIfStopDiffers } from './stops/readBack';

interface Setting<Choice> {
  /** `rename` */
  what: string;
  choice: Choice;
  send: (choice: Choice, once: string) => Observable<unknown>;
  /** Whether a bot is as it was wanted: that tells what became of a request whose answer was lost. Nothing
   * where its record doesn't tell. */
  isSo: (bot: ExchangeOrder, choice: Choice) => boolean | undefined;
  /** Whether that proves it of a bot that has ended, too. Most such records look as wanted because nothing is left in them. */
  isSoWhenOver?: boolean;
  /** What the user is told then. */
  done: string;
  /** What the user is told of a refusal, in place of the server's own words. */
  refused?: string;
  /** A stop that the servers have understood in another way would end the bot elsewhere: it is read back. */
  isStop?: boolean;
  /** Nothing for what is right at any price. */
  judged?: Judged;
}

/** Changes what a bot's record tells afterwards: its name, its stops, its rules. */
export const changeSetting = <Choice>(
  bot: Pick<ExchangeOrder, 'id' | 'orderType'>,
  { what, choice, send, isSo, isSoWhenOver = false, done, refused, isStop, judged }: Setting<Choice>,
) =>
  change({
    lockKey: botLockKey(bot),
    what: `bot.set/${what}`,
    choice,
    steps: async (chosen, { check, send: sendOnce }) => {
      if (judged) await check(judgeNow(judged));
      const isChosen = (latest: ExchangeOrder) =>
        latest.isRunning || isSoWhenOver ? isSo(latest, chosen) : undefined;
      const sending = sendOnce(
        (once) => send(chosen, once).pipe(map(() => true)),
        () => whenBotIs(bot, isChosen),
      );
      return unlessAlreadySo(bot, sending, isChosen, done);
    },
    tell: (end) => {
      void queries.refresh(botQuestions);
      const told = inWords(end);
      const isInServersWords = told.end === 'refused' && isRefusal(told.error);
      reportOutcome(done)(refused && isInServersWords ? { ...told, error: refused } : told);
      if (isStop && end.end === 'accepted') warnIfStopDiffers(bot, (latest) => isSo(latest, choice));
    },
  });

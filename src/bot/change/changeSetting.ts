import { map, type Observable } from 'rxjs';
import { botQuestions } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Basis } from '@/change/basis';
import { change } from '@/change/change';
import { reportOutcome } from '@/change/reportOutcome';
import { queries } from '@/network/query/queries';
import { isRefusal } from '@/network/request/isRefusal';
import { unlessAlreadySo } from './alreadySo';
import { botLockKey, inWords, type Kinds } from './changeBot';
import { type Judged, judgeNow } from './judgeNow';
import { whenBotIs } from './readBot';
import { warnIfStopDiffers } from './stops/readBack';

export type BotSettingKind =
  | 'autoSettlement'
  | 'condition'
  | 'feeRate'
  | 'giveUp'
  | 'interrupt'
  | 'note'
  | 'pause'
  | 'priceRange'
  | 'purchase'
  | 'quicken'
  | 'recover'
  | 'rename'
  | 'sellNow'
  | 'signal'
  | 'slippage'
  | 'stop-loss'
  | 'stop-profit'
  | 'stopLoss'
  | 'takeProfit'
  | 'trailing'
  | 'unrealizedStopLoss';

interface Setting<Choice> {
  what: Kinds<BotSettingKind>;
  choice: Choice;
  basis: Basis<Choice>;
  send: (choice: Choice, once: string) => Observable<unknown>;
  /** Whether the bot has the chosen setting, which proves a request whose response was lost. `undefined` if its record doesn't
   * contain the setting. */
  isSo: (bot: ExchangeOrder, choice: Choice) => boolean | undefined;
  /** Whether `isSo` also proves it for bots that have ended. Most of their records are empty, and would match by chance. */
  isSoWhenOver?: boolean;
  /** Message on success. */
  done: string;
  /** Message on a refusal, instead of the server's own. */
  refused?: string;
  /** Stops are loaded again afterwards, as a misunderstood one would end the bot at another price. */
  isStop?: boolean;
  /** Omitted for settings that are valid at any price. */
  judged?: Judged;
}

/** Changes a setting that the bot's record contains, such as its name, a stop or a rule. */
export const changeSetting = <Choice>(
  bot: Pick<ExchangeOrder, 'id' | 'orderType'>,
  { what, choice, basis, send, isSo, isSoWhenOver = false, done, refused, isStop, judged }: Setting<Choice>,
) =>
  change({
    lockKey: botLockKey(bot),
    what: `bot.set/${what}`,
    choice,
    basis,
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

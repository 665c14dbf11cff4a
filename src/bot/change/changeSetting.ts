import { map, type Observable } from 'rxjs';
import { botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { change } from '@/change/change';
import type { Precondition } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { queries } from '@/network/query/queries';
import { isRefusal } from '@/network/request/isRefusal';
import { orAlreadyDone } from './alreadyDone';
import { botLockKey, type Kinds, withReadableError } from './changeBot';
import { ifBotHasState } from './readBot';
import { repeatValidation, type Validation } from './repeatValidation';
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
  kind: Kinds<BotSettingKind>;
  choice: Choice;
  precondition: Precondition<Choice>;
  send: (choice: Choice, once: string) => Observable<unknown>;
  /** Whether the bot has the chosen setting, which proves a request whose response was lost. `undefined` if its record doesn't
   * contain the setting. */
  isAlreadyApplied: (bot: ExchangeOrder, choice: Choice) => boolean | undefined;
  /**
   * Whether `isAlreadyApplied` also proves it for bots that have ended. Most of their records are empty, and would match by
   * chance.
   */
  isAppliedWhenClosed?: boolean;
  /** Message on success. */
  done: string;
  /** Message on a refusal, instead of the server's own. */
  refused?: string;
  /** Stops are loaded again afterwards, as a misunderstood one would end the bot at another price. */
  isStop?: boolean;
  /** Omitted for settings that are valid at any price. */
  judged?: Validation;
}

/** Changes a setting that the bot's record contains, such as its name, a stop or a rule. */
export const changeSetting = <Choice>(
  bot: Pick<ExchangeOrder, 'id' | 'orderType'>,
  {
    kind,
    choice,
    precondition,
    send,
    isAlreadyApplied,
    isAppliedWhenClosed = false,
    done,
    refused,
    isStop,
    judged,
  }: Setting<Choice>,
) =>
  change({
    lockKey: botLockKey(bot),
    kind: `bot.set/${kind}`,
    choice,
    precondition,
    steps: async (chosen, { check, send: sendOnce }) => {
      if (judged) await check(repeatValidation(judged));
      const isChosen = (latest: ExchangeOrder) =>
        latest.isRunning || isAppliedWhenClosed ? isAlreadyApplied(latest, chosen) : undefined;
      const sending = sendOnce(
        (once) => send(chosen, once).pipe(map(() => true)),
        () => ifBotHasState(bot, isChosen),
      );
      return orAlreadyDone(bot, sending, isChosen, done);
    },
    onOutcome: (outcome) => {
      void queries.refresh(botQueryKey);
      const told = withReadableError(outcome);
      const isInServersWords = told.end === 'refused' && isRefusal(told.error);
      reportOutcome(done)(refused && isInServersWords ? { ...told, error: refused } : told);
      if (isStop && outcome.end === 'accepted')
        warnIfStopDiffers(bot, (latest) => isAlreadyApplied(latest, choice));
    },
  });

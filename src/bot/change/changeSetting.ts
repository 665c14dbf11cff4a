import { map, type Observable } from 'rxjs';
import { botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { change } from '@/change/change';
import { reportOutcome } from '@/change/reportOutcome';
import { queries } from '@/network/query/queries';
import { isRejection } from '@/network/request/isRejection';
import { orAlreadyDone } from './alreadyDone';
import type { KindOrVariant } from './botChangeKinds';
import { withReadableError } from './botErrors';
import { botLockKey, type BotWithPrecondition } from './changeBot';
import { ifBotHasState } from './readBot';
import { repeatValidation, type Validation } from './repeatValidation';
import { warnIfStopDiffers } from './stops/readBack';

/**
 * `recover` restarts a bot after an error, `giveUp` closes it instead, `quicken` starts a grid beyond its opening limit, and
 * `interrupt` stops the position change of an arbitrage. Stops of spot grids have the kinds `stop-loss` and `stop-profit`, others
 * `stopLoss` and `takeProfit`. Don't rename any of these: pending requests are stored with their kind.
 */
export type BotSettingKind =
  | 'autoReinvest'
  | 'autoSettlement'
  | 'coinsAfterStop'
  | 'condition'
  | 'feeRate'
  | 'giveUp'
  | 'interrupt'
  | 'leftovers'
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
  | 'strategies'
  | 'takeProfit'
  | 'trailing'
  | 'unrealizedStopLoss';

interface Setting<Choice> {
  /** With a suffix for settings of a single coin, such as `priceRange/BTC`. */
  kind: KindOrVariant<BotSettingKind>;
  choice: Choice;
  send: (choice: Choice, requestId: string) => Observable<unknown>;
  /**
   * Whether the bot has the requested setting: after a lost response, this proves that the request succeeded. `undefined` if the
   * record doesn't contain the setting.
   */
  isAlreadyApplied: (bot: ExchangeOrder, choice: Choice) => boolean | undefined;
  /**
   * `isAlreadyApplied` is also called for closed bots. By default, it isn't, as most fields of their records are empty, and match by
   * chance.
   */
  checksClosedBots?: boolean;
  /** Message on success. */
  done: string;
  /** Message on a rejection, instead of the server's own. */
  rejected?: string;
  /** Stops are loaded again afterwards, as a misunderstood one would end the bot at another price. */
  isStop?: boolean;
  /** Omitted for settings that are valid at any price. */
  validation?: Validation;
}

/** Changes a setting that the bot's record contains, such as its name, a stop or a rule. */
export const changeSetting = <Choice>(
  bot: BotWithPrecondition,
  {
    kind,
    choice,
    send,
    isAlreadyApplied,
    checksClosedBots = false,
    done,
    rejected,
    isStop,
    validation,
  }: Setting<Choice>,
) =>
  change({
    lockKey: botLockKey(bot),
    kind: `bot.set/${kind}`,
    choice,
    precondition: bot.precondition,
    steps: async (requested, { check, send: sendOnce }) => {
      if (validation) await check(repeatValidation(validation));
      const isApplied = (latest: ExchangeOrder) =>
        latest.isRunning || checksClosedBots ? isAlreadyApplied(latest, requested) : undefined;
      const request = sendOnce(
        (requestId) => send(requested, requestId).pipe(map(() => true)),
        () => ifBotHasState(bot, isApplied),
      );
      // Replaces a rejection by the message `done` if the bot already has the setting.
      return orAlreadyDone(bot, request, isApplied, done);
    },
    onOutcome: (outcome) => {
      void queries.refresh(botQueryKey);
      const readableOutcome = withReadableError(outcome);
      const hasServerMessage = readableOutcome.status === 'rejected' && isRejection(readableOutcome.error);
      reportOutcome(done)(
        rejected && hasServerMessage ? { ...readableOutcome, error: rejected } : readableOutcome,
      );
      if (isStop && outcome.status === 'accepted')
        warnIfStopDiffers(bot, (latest) => isAlreadyApplied(latest, choice));
    },
  });

import type { Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { botUrl, extraCredentialsOf } from '@/bot/kinds/botPaths';
import { botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { change, type ChangeTools } from '@/change/change';
import { noPrecondition, type Precondition } from '@/change/precondition';
import type { FollowUp } from '@/change/recovery/followUps';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { type Fields, sendChange } from '@/network/request/requests';
import { randomId } from '@/platform/proof/randomId';
import type { BotChangeKind, KindOrVariant } from './botChangeKinds';
import { withoutImpossibleTopUp, withReadableError } from './botErrors';
import { findBotChange } from './findBotChange';
import { hasFailed } from './findInHistory';
import { previewKeyOf } from './useChangePreview';

// Each change has two names:
// - `kind`: the app's own, for recognizing a change that the user repeats. For example `condition`: the trigger price.
// - `action`: the server's, in the bot's history. For the same change, this is `trigger_price`.

export type Bot = Pick<ExchangeOrder, 'id' | 'orderType'>;
/**
 * A bot with what has to be checked before its change is sent: usually, that no other device has changed the displayed values since
 * the form was opened. `defineBotChange` creates these.
 */
export interface BotWithPrecondition extends Bot {
  precondition: Precondition;
}
/** For changes that are right even if another device has changed the bot meanwhile. `reason` is only for readers of the code. */
export const withoutPrecondition = (bot: Bot, reason: string) => ({
  ...bot,
  precondition: noPrecondition(reason),
});
export type OutcomeReporter<Result> = (outcome: ChangeOutcome<Result>) => void;

/** Allows one change of a bot at a time. */
export const botLockKey = ({ id }: Pick<Bot, 'id'>) => `bot/${id}`;

/** Prefix of the cache keys for a bot's records. */
export const recordsKeyOf = (id: string) => ['botRecords', id] as const;

/** Sends the request for a change. `body` must contain cleared fields, too, as servers keep the old values of omitted ones. */
export const postChange = (bot: Bot, action: string, body: Fields, requestId = randomId()) =>
  sendChange(
    // Transfers go to the service that manages the funds of this bot type, all other changes to the newer one.
    botUrl(action === 'transfer' ? action : 'newerService', bot.orderType, `${bot.id}/${action}/`),
    // The bot's history identifies changes by this id.
    { ...body, unique_id: requestId },
    { ...extraCredentialsOf(bot.orderType), once: requestId },
  );

/** Actions for which `isSetting` is true by default. */
const settingActions: ReadonlySet<string> = new Set(['leverage', 'pause', 'resume', 'trigger_price']);

/**
 * After a lost response, a retry first looks for the change in the bot's history. `createsRecord` decides what happens if it isn't
 * there, `isSetting` what happens if it is.
 */
interface SendOptions {
  /** Sends the change. Default: `postChange`. */
  request?: (requestId: string) => Observable<unknown>;
  /**
   * The change moves funds immediately, so it always appears in the history. Until it does, retries use the same request id, so that
   * the funds can't move twice. Not set for changes that can be replaced or cancelled.
   */
  createsRecord?: boolean;
  /**
   * The change only sets values, such as the leverage. If the history also contains a later change, the values may have been
   * replaced, so the retry is sent as a new request. Default: true for `settingActions`.
   */
  isSetting?: boolean;
  /** The step that the app takes after this request, such as setting a stop-loss. */
  followUp?: FollowUp;
}

/** Functions for the steps of a change. */
export interface BotTools {
  /** Returns the user's answer to a question. Stops the change if the user declines. */
  askUser: ChangeTools['askUser'];
  /** Stops the change if the check fails, now or when it is repeated right before the request. */
  check: ChangeTools['check'];
  /**
   * Returns true if a check has failed, but an earlier attempt got no response and may have succeeded. `send` then only searches
   * for its result, so the user has nothing to confirm.
   */
  isOnlySearching: ChangeTools['isOnlySearching'];
  /** Sends a change. If the user repeats it after a lost response, the bot's history decides whether it is sent again. */
  send: (action: string, body?: Fields, options?: SendOptions) => Promise<Data>;
}

/**
 * Changes a running bot: one change at a time, each request sent once and found again by its id. Leave prices out of the choice:
 * they move by themselves, so a retry would count as another change. If the choice has values derived from prices, `dedupeBy`
 * returns it without them.
 */
export const changeBot = <Choice, Result>(
  bot: BotWithPrecondition,
  kind: KindOrVariant<BotChangeKind>,
  choice: Choice,
  steps: (choice: Choice, tools: BotTools) => Promise<Result>,
  reportResult: OutcomeReporter<Result> = reportOutcome(),
  dedupeBy?: (choice: Choice) => unknown,
): Promise<ChangeOutcome<Result>> =>
  change({
    lockKey: botLockKey(bot),
    kind: `bot.change/${kind}`,
    choice,
    precondition: bot.precondition,
    dedupeBy,
    steps: (requested, { askUser, check, isOnlySearching, send }) =>
      steps(requested, {
        askUser,
        check,
        isOnlySearching,
        send: async (
          action,
          body = {},
          { request, createsRecord, isSetting = settingActions.has(action), followUp } = {},
        ) => {
          // Some responses are empty.
          const changeResponse = toRecordOrEmpty(
            await send<unknown>(
              request ?? ((requestId) => postChange(bot, action, body, requestId)),
              (sent) => findBotChange(bot, { action, body, isSetting }, sent),
              { name: action, createsRecord, followUp },
            ),
          );
          // Despite its id, the text fits all changes.
          if (hasFailed(changeResponse)) throw new Error($st('fsa_auto_settle_profit_set_failed'));
          return changeResponse;
        },
      }),
    onOutcome: (outcome) => {
      for (const key of [botQueryKey, previewKeyOf(bot.id), recordsKeyOf(bot.id)]) void queries.refresh(key);
      const readableOutcome = withReadableError(outcome);
      // Offers no deposit for bots that the user's account doesn't pay for.
      reportResult(withoutImpossibleTopUp(bot.id, readableOutcome));
    },
  });

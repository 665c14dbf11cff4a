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
//
// If the response to a change is lost, the server may have made it or not. When the user then repeats the change, this is a retry:
// the app first searches the bot's history for the change, and only sends it again if it is missing, has failed or was replaced.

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

/** Actions for which `canBeReplaced` is true by default. */
const replaceableActions: ReadonlySet<string> = new Set(['leverage', 'pause', 'resume', 'trigger_price']);

interface SendOptions {
  /** Sends the change. Default: `postChange`. */
  request?: (requestId: string) => Observable<unknown>;
  /**
   * The change moves funds immediately, so it always appears in the history. While it is missing there, the first request
   * can still arrive. So a retry has the same request id, and the funds can't move twice.
   */
  createsRecord?: boolean;
  /**
   * The change only sets values, such as the leverage, which a later change can replace. If the history contains a later change, a
   * retry is sent as a new request. Default: true for `replaceableActions`.
   */
  canBeReplaced?: boolean;
  /** The step that the app takes after this request, such as setting a stop-loss. */
  followUp?: FollowUp;
}

/** The tools of `change`, with a `send` for requests to a bot. */
export interface BotTools extends Omit<ChangeTools, 'checkAgain' | 'send'> {
  /** Sends a change. A retry sends nothing if the bot's history shows that the first request has succeeded. */
  send: (action: string, body?: Fields, options?: SendOptions) => Promise<Data>;
}

/**
 * Changes a running bot. Only one change per bot runs at a time.
 *
 * A change with the same `choice` as one whose response was lost is a retry. So the choice must not contain prices, which move by
 * themselves. If it has values derived from prices, `dedupeBy` returns it without them.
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
    steps: (requested, { send, ...tools }) =>
      steps(requested, {
        ...tools,
        send: async (
          action,
          body = {},
          { request, createsRecord, canBeReplaced = replaceableActions.has(action), followUp } = {},
        ) => {
          // Some responses are empty.
          const changeResponse = toRecordOrEmpty(
            await send<unknown>(
              request ?? ((requestId) => postChange(bot, action, body, requestId)),
              (sent) => findBotChange(bot, { action, body, canBeReplaced }, sent),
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

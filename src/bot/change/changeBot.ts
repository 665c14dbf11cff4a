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
import { withoutImpossibleTopUp, withReadableError } from './botErrors';
import { findBotChange, hasFailed } from './findBotChange';
import { previewKeyOf } from './useChangePreview';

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
    // Transfers go to the service that manages the funds of this bot type. "pages" stands for the newer service, for all types.
    botUrl(action === 'transfer' ? action : 'pages', bot.orderType, `${bot.id}/${action}/`),
    // The bot's history identifies changes by this id.
    { ...body, unique_id: requestId },
    { ...extraCredentialsOf(bot.orderType), once: requestId },
  );

/** Actions that only set a value, so that sending them twice does no harm. Others can set `isSetting` when they are sent. */
const settingActions: ReadonlySet<string> = new Set(['leverage', 'pause', 'resume', 'trigger_price']);

interface SendOptions {
  /** Sends the change. Default: `postChange`. */
  request?: (requestId: string) => Observable<unknown>;
  /**
   * The change moves funds immediately and always appears in the bot's history. Not set for changes that can be replaced or
   * cancelled.
   */
  createsRecord?: boolean;
  /** The change only sets values, so that sending it twice does no harm. Default: true for `settingActions`. */
  isSetting?: boolean;
  /** The step that follows, see `ChangeRequestOptions`. */
  followUp?: FollowUp;
}

/** Functions for the steps of a change. `ChangeTools` describes the first three. */
export interface BotTools {
  askUser: ChangeTools['askUser'];
  check: ChangeTools['check'];
  isOnlySearching: ChangeTools['isOnlySearching'];
  /**
   * Sends a change. If the user repeats it after a lost response, the bot's history decides whether it is sent again.
   * `action`: the server's name of the change, in the bot's history and, unless `request` is set, in the URL.
   */
  send: (action: string, body?: Fields, sending?: SendOptions) => Promise<Data>;
}

/**
 * The app's own names of changes, by which it recognizes a repeated one. `condition` is the trigger price, `range` the price range
 * of a spot grid, and `adjust` the range or funds of a futures grid. Funds are added by `add` to spot grids, by `buy once` to
 * recurring plans, and by `transfer` to other bots. Don't rename kinds: pending requests are stored with them.
 */
export type BotChangeKind =
  | 'add'
  | 'adjust'
  | 'buy once'
  | 'cancel triggers'
  | 'close position'
  | 'condition'
  | 'leverage'
  | 'openRound'
  | 'pause'
  | 'range'
  | 'reduce'
  | 'reinvest'
  | 'start'
  | 'stop-loss'
  | 'stop-profit'
  | 'transfer';
/** A kind, with a suffix where it has several variants: `transfer/margin`. */
export type Kinds<Kind extends string> = Kind | `${Kind}/${string}`;

/**
 * Changes a running bot: one change at a time, each request sent once and found again by its id. Leave prices out of the choice:
 * they move by themselves, so a retry would count as another change. If the choice has values derived from prices, `dedupeBy`
 * returns it without them.
 */
export const changeBot = <Choice, Result>(
  bot: BotWithPrecondition,
  changeKind: Kinds<BotChangeKind>,
  choice: Choice,
  steps: (choice: Choice, tools: BotTools) => Promise<Result>,
  reportResult: OutcomeReporter<Result> = reportOutcome(),
  dedupeBy?: (choice: Choice) => unknown,
): Promise<ChangeOutcome<Result>> =>
  change({
    lockKey: botLockKey(bot),
    kind: `bot.change/${changeKind}`,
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
      reportResult(withoutImpossibleTopUp(bot.id, withReadableError(outcome)));
    },
  });

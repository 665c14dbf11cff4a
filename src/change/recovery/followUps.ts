import type { Observable } from 'rxjs';
import type { PlainMessageId } from '@/base/texts/translate';
import { getSessionNumber } from '@/network/user/userChange';
import type { SentRequest } from './findCreatedRecord';
import type { SearchResult } from './search';

/**
 * A follow-up is the step after an accepted request: it sets the stop-loss of an order, or opens a reversed position. It is stored
 * with the request. After a response, the change runs it with `runFollowUp`. If the response is lost, or the app is closed,
 * `trackRequests` searches for the result, runs the follow-up, and reports both.
 *
 * These kinds are stored on the device, so they can't be renamed. `app/afterStart/resumeFollowUps` lists their handlers.
 */
export type FollowUpKind =
  | 'bot.basketCoins'
  | 'bot.removedStop'
  | 'earn.reinvest'
  | 'futures.edit'
  | 'futures.editTrigger'
  | 'futures.exits'
  | 'futures.guards'
  | 'futures.openReversed'
  | 'futures.openReversedOneClick'
  | 'futures.partExits'
  | 'futures.replacedExit'
  | 'futures.reverse'
  | 'futures.reverseOneClick'
  | 'futures.triggerGuards'
  | 'spot.edit'
  | 'spot.editedOrder'
  | 'spot.sellLater'
  | 'wallet.sell';

/** Rejects functions and class instances, which can't be stored. */
type Plain<Value> = unknown extends Value
  ? Value
  : Value extends string | number | boolean | null | undefined
    ? Value
    : Value extends (...args: never[]) => unknown
      ? never
      : { [Name in keyof Value]: Plain<Value[Name]> };

/** The accepted request that a follow-up belongs to. */
export interface AcceptedRequest<Reply> {
  reply: Reply;
  /** Server time in milliseconds: the earliest time that the record of this request can have. */
  since: number;
  /** The request was found after its change had ended, or after a restart: the user may have reacted already. */
  isLate: boolean;
  /** Parts of the follow-up that were done before the app was closed. */
  completed: readonly string[];
  /** Records that a part is done. Pass this as `onAccepted` to the request of the part, so that it never runs twice. */
  complete: (part: string) => Promise<void>;
  /** Pass this as `carriesOut` to the follow-up of a request that completes this one. */
  followUp: FollowUp;
}

/**
 * What is left of a late follow-up:
 *
 * - `nothing`: it is done, or no longer needed.
 * - `safe`: it can run by itself for some minutes after the request (`maxDeliveryTime`). Later, the user has to start it.
 * - `risky`: the user has to start it, with the button of the notice.
 */
export type Remaining = 'nothing' | 'safe' | 'risky';

export interface FollowUpHandler<Data, Reply, Kind extends FollowUpKind = FollowUpKind> {
  kind: Kind;
  /** Runs even while another change with the same lock key is in progress. */
  isUrgent?: true;
  /** Searches for the result of the request. */
  find(data: Data, sent: SentRequest): Observable<SearchResult<Reply>>;
  /** Names the request in messages about it, such as "BTC/USDT · Buy 0.5 BTC". */
  nameOf(data: Data): string;
  /** Describes the state of the result now. `isDue`: the follow-up hasn't run, and the message has a button for it. */
  stateOf(data: Data, reply: Reply, isDue: boolean): string | Promise<string>;
  /** Text of that button; "Try again" by default. */
  action?: PlainMessageId;
  /** Called before a late follow-up. By default, it is "risky". */
  remaining?(
    data: Data,
    /** `isPast`: a later change with the same lock key was accepted. */
    request: Pick<AcceptedRequest<Reply>, 'reply' | 'since' | 'completed'> & { isPast?: boolean },
  ): Promise<Remaining>;
  /** Resolves to `false` if the outcome is unknown, so that it must run again. Omit `run` if nothing follows but the message. */
  run?(data: Data, request: AcceptedRequest<Reply>): Promise<boolean>;
}

/** Checks the types of a handler: those whose `Data` or `Reply` can't be stored on the device are a compile error. */
export const defineFollowUp = <Data, Reply, Kind extends FollowUpKind>(
  handler: FollowUpHandler<Data, Reply, Kind> &
    ([Data, Reply] extends [Plain<Data>, Plain<Reply>] ? unknown : never),
): FollowUpHandler<Data, Reply, Kind> => handler;

export type AnyHandler<Kind extends FollowUpKind = FollowUpKind> = FollowUpHandler<unknown, unknown, Kind>;

/** Where a request is stored. */
export interface RequestKey {
  /** Storage key of the pending requests. */
  key: string;
  id: string;
}

/**
 * A follow-up of one request. Pass it to `send`, which stores it. When the change has ended, call `runFollowUp`, or
 * `dropFollowUps` if the change has done the step itself. If the outcome is unknown, call neither.
 */
export interface FollowUp {
  handler: AnyHandler;
  data: unknown;
  /**
   * Set if the request is itself part of an earlier follow-up. For example, editing an order cancels it first. The follow-up of the
   * cancellation places the new order, whose own follow-up sets the exits, and has the first one as `carriesOut`. The first one
   * stays stored until the new order is accepted, and is due again if the request never arrives.
   */
  carriesOut?: FollowUp;
  /** Set when the request is sent, or found. */
  request?: RequestKey;
  /** From `getSessionNumber`. After a sign-out, only `trackRequests` runs the follow-up. */
  session: number;
}

export const createFollowUp = <Data, Reply>(
  handler: FollowUpHandler<Data, Reply>,
  data: Data,
  options: Pick<FollowUp, 'carriesOut'> = {},
): FollowUp => ({ handler, data, ...options, session: getSessionNumber() }) as FollowUp;

import type { Observable } from 'rxjs';
import type { PlainMessageId } from '@/base/texts/translate';
import { getSessionNumber } from '@/network/user/userChange';
import type { SentRequest } from './findCreatedRecord';
import type { SearchResult } from './search';

// A follow-up is the step after an accepted request: it sets the stop-loss of an order, or opens a reversed position. It is
// stored with the request, so that it also runs if the response is lost, or if the app is closed. Usually, there are two steps:
//
// 1. A change sends the request, with a follow-up from `createFollowUp`.
// 2. After the response, the change calls `runFollowUp`, which calls the handler's `run`.
//
// If the change has ended before step 2, `trackRequests` takes over. The follow-up is then called "late":
//
// 3. It calls `find` until the result of the request is known.
// 4. It calls `remaining`, which returns whether the follow-up is still needed, and whether it can run without asking the user.
// 5. If so, it calls `run`.
// 6. It shows a notice with the text of `noticeText`. If the follow-up is still due, the notice has a button that calls `run`.

/** Stored on the device, so they can't be renamed. `app/afterStart/resumeFollowUps` lists their handlers. */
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
  /** The follow-up runs after its change has ended, or after a restart: the user may have reacted already. */
  isLate: boolean;
  /** Names of the parts of this follow-up that an earlier run has done. */
  completed: readonly string[];
  /** Adds a part to `completed`. Pass this as `onAccepted` to the request of the part, so that it never runs twice. */
  complete: (part: string) => Promise<void>;
  /** This follow-up. If `run` sends a request with a follow-up of its own, that one needs this as its `replacedFollowUp`. */
  followUp: FollowUp;
}

/**
 * What is left of a late follow-up:
 *
 * - `nothing`: it is done, or no longer needed.
 * - `automatic`: the app runs it without asking for some minutes after the request (`maxDeliveryTime`). Later, it is `askUser`.
 * - `askUser`: the user has to start it, with the button of the notice.
 */
export type Remaining = 'nothing' | 'automatic' | 'askUser';

/** The functions are in the order in which a late follow-up calls them. */
export interface FollowUpHandler<Data, Reply, Kind extends FollowUpKind = FollowUpKind> {
  kind: Kind;
  /** Runs even while another change with the same lock key is in progress. */
  isUrgent?: true;
  /** Searches for the result of the request. */
  find(data: Data, sent: SentRequest): Observable<SearchResult<Reply>>;
  /** Without this function, a late follow-up is always "askUser". */
  remaining?(
    data: Data,
    /** `isChangedSince`: since this request, the user has made another change with the same lock key. */
    request: Pick<AcceptedRequest<Reply>, 'reply' | 'since' | 'completed'> & { isChangedSince?: boolean },
  ): Promise<Remaining>;
  /** Resolves to `false` if the outcome is unknown, so that it must run again. Omit `run` if nothing follows but the notice. */
  run?(data: Data, request: AcceptedRequest<Reply>): Promise<boolean>;
  /** Names the request, such as "BTC/USDT · Buy 0.5 BTC". */
  noticeTitle(data: Data): string;
  /** `isDue`: the follow-up still has to run, and the notice has a button for it. */
  noticeText(data: Data, result: { reply: Reply; isDue: boolean }): string | Promise<string>;
  /** "Try again" by default. */
  noticeButton?: PlainMessageId;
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
   * The earlier follow-up that is no longer needed once this request is accepted. For example, editing an order takes two requests:
   *
   * - A cancels the old order. Its follow-up would place the new order, if the app is closed before B.
   * - B places the new order. Its follow-up sets the take-profit and stop-loss, and replaces that of A.
   *
   * If B never arrives at the server, the follow-up of A is due again.
   */
  replacedFollowUp?: FollowUp;
  /** Set when the request is sent, or found. */
  request?: RequestKey;
  /** From `getSessionNumber`. After a sign-out, only `trackRequests` runs the follow-up. */
  session: number;
}

export const createFollowUp = <Data, Reply>(
  handler: FollowUpHandler<Data, Reply>,
  data: Data,
  options: Pick<FollowUp, 'replacedFollowUp'> = {},
): FollowUp => ({ handler, data, ...options, session: getSessionNumber() }) as FollowUp;

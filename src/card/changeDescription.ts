import { defer, type Observable } from 'rxjs';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { PlainMessageId } from '@/base/texts/translate';
import type { SearchResult } from '@/change/change';
import type { Precondition } from '@/change/precondition';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import type { Data } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import type { Fields } from '@/network/request/requests';
import type { CardChangeName, CardChoices, CardReplies } from './cardChoices';
import { issuers } from './issuers';
import type { CardKey } from './requests';

/**
 * Describes a change of a payment card. `changeCard` reads the description: it asks for a verification if the change needs one,
 * sends the request, and looks for the result after a lost response.
 */
export interface ChangeDescription<Choice, Result> {
  /** Only one change per key runs at a time. */
  lockKey: (choice: Choice) => string;
  /** Some paths start with the card's issuer: see `pathFor`. The others are the same for all cards. */
  path: (choice: Choice) => string;
  /** All that is sent, except the ids of the request and its verification (`txn_id`). The user verifies exactly this data. */
  body: (choice: Choice) => Fields;
  /** Values that must not change between the user's confirmation and the request. `noPrecondition` states why there are none. */
  precondition: (choice: Choice) => Precondition;
  /** Whether the choice can be sent. */
  isValid?: (choice: Choice) => boolean;
  /** Identifies a retry. Needed only if the choice contains values that differ at each attempt. */
  dedupeBy?: (choice: Choice) => unknown;
  /** Action for the verification. Undefined if the service requires none. */
  verificationAction?: (choice: Choice) => VerifyCodeAction | undefined;
  /** Without a verification, only the phone's lock protects the change from somebody who has borrowed the phone. */
  needsScreenLock?: (choice: Choice) => boolean;
  /** The service stores the request's id as `client_order_id`. */
  storesRequestId?: true;
  /**
   * No later change can replace the result, such as a decision about a payment. After a lost response, it therefore shows whether
   * the request has arrived. Not needed with `storesRequestId`.
   */
  hasPermanentResult?: true;
  parseResponse: (response: Data, choice: Choice) => Result;
  /**
   * Looks for the result of the sent request. Emits undefined if the request never arrived, or `CancelledSince` if its result was
   * undone, so that another attempt is a new request.
   */
  findAfterLostResponse: (choice: Choice, sent: SentRequest) => Observable<SearchResult<Result>>;
  /** Error text if the service accepted the request but the record shows that it failed. */
  failure?: (response: Result) => PlainMessageId | undefined;
  /** Success message. */
  successText: PlainMessageId;
}

export type CardChanges = {
  [Name in CardChangeName]: ChangeDescription<CardChoices[Name], CardReplies[Name]>;
};

export const cardLockKey = ({ card }: { card: CardKey }) => `card/${card.card_id}`;
/** Result of changes whose response has no data. */
export const done = () => true as const;
export const pathFor = ({ card }: { card: CardKey }) => issuers[card.issuer].path;

/** Also updates the record that open forms display, unlike `queryFn()`, whose response isn't cached. */
export const loadLatest = <Value>(query: ServerQuery<Value>) =>
  defer(() => queries.fetch({ ...query, staleTime: 0 }));

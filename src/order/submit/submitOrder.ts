import { filter, type Observable, tap } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools, isUnknown, type SearchResult } from '@/change/change';
import type { Check } from '@/change/checks';
import type { Precondition } from '@/change/precondition';
import type { ChangeVariant } from '@/change/recovery/changeKinds';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import type { FollowUp } from '@/change/recovery/followUps';
import { runFollowUp } from '@/change/recovery/runFollowUp';
import { type ChangeOutcome, mayHaveSucceeded } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { userChange$ } from '@/network/user/userChange';
import { withTimeout } from '@/network/withTimeout';
import { reportOrderOutcome } from './reportOrderOutcome';
import { sendOrder } from './sendOrder';

/** Runs before the confirmation, and again after it. */
export type OrderCheck<Choice> = (choice: Choice) => ReturnType<Check>;

export interface Submission<Choice, Reply> {
  /** Only one order per key is sent at a time, such as `futures/order/BTC.PERP/USDT`. `useBusy` returns whether one is. */
  lockKey: string;
  /**
   * Orders are blocked while this pair is under maintenance. `undefined` for orders that close positions, which are always
   * allowed.
   */
  pair: ExchangeSymbol | undefined;
  kind: ChangeVariant;
  /** Everything the user chose, as plain data. All steps get the same frozen copy. */
  choice: Choice;
  /** What the user's confirmation is based on. */
  precondition: Precondition;
  /** Picks what identifies a retry: see `change`. */
  dedupeBy?: (choice: Choice) => unknown;
  /** Run one after the other, with current market prices. */
  checks?: readonly OrderCheck<Choice>[];
  /** Asks for a declaration that some pairs require. Returns `undefined` if none is needed. */
  declare?: (choice: Choice) => Observable<boolean> | undefined;
  /** Shows what will be sent. `undefined` if the user has turned off confirmations. */
  confirm?: (choice: Choice) => Observable<boolean>;
  /** `txnID` proves that the user has verified this order. */
  send: (choice: Choice, requestId: string, txnID?: string) => Observable<Reply>;
  /** Searches for the order after a lost response. */
  find: (choice: Choice, sent: SentRequest) => Observable<SearchResult<Reply>>;
  /** Asks the user to verify an order that the server holds back until then: see `useCreateOrderCheck`. */
  askUserToVerify?: CreateOrderVerify;
  /** Reloads orders and positions after an unknown outcome. The next order has to wait for it. */
  reload?: () => Promise<unknown>;
  /** Called after an accepted order. */
  afterAccepted?: (reply: Reply, choice: Choice) => void;
  /** Clears the form, also after an unknown outcome, so that a second tap can't repeat the order. */
  clearForm?: (outcome: ChangeOutcome<Reply>) => void;
  /** The step that follows the order, such as setting its stop-loss. It also runs after a lost response or a restart. */
  followUp?: (choice: Choice) => FollowUp;
  /** Reports the outcome to the user, instead of the default messages. */
  onOutcome?: (outcome: ChangeOutcome<Reply>) => void;
}

/** Maximum milliseconds that the next order waits for `reload`. */
const maxReloadWait = 5000;

/** Sends a confirmed order. Warns users who sign out before the response, and reloads the lists if it is lost. */
const sendWatched = async <Choice, Reply>(
  tools: ChangeTools,
  { lockKey, send, find, askUserToVerify, reload }: Submission<Choice, Reply>,
  choice: Choice,
  followUp: FollowUp | undefined,
): Promise<Reply> => {
  /**
   * - `idle`: there is no new order, as none was sent yet, or it was rejected
   * - `sent`: the order is pending or accepted
   * - `lost`: the response was lost, so the order may have been accepted
   */
  const request: { state: 'idle' | 'sent' | 'lost' } = { state: 'idle' };
  const trackState = (sending: Observable<Reply>) =>
    sending.pipe(
      tap({
        subscribe: () => {
          request.state = 'sent';
        },
        error: (error: unknown) => {
          request.state = isUnknown(error) ? 'lost' : 'idle';
        },
      }),
    );
  // Urgent steps protect the new position, for example by a stop-loss. They can't run after the user has signed out, so a notice
  // warns that the position may be unprotected. Its second argument is its key.
  const signOutWarning = userChange$
    .pipe(filter(() => followUp?.handler.isUrgent === true && request.state !== 'idle'))
    .subscribe(() => showPersistentNotice($st('order_unguarded'), 'order without its stops'));
  try {
    return await sendOrder(tools, {
      lockKey,
      request: (requestId, txnID) => trackState(send(choice, requestId, txnID)),
      look: (sent) => find(choice, sent),
      askUserToVerify,
      followUp,
    });
  } catch (error) {
    if (request.state === 'lost' && reload) await withTimeout(reload(), maxReloadWait).catch(() => {});
    throw error;
  } finally {
    signOutWarning.unsubscribe();
  }
};

/**
 * Places a manual order: runs the checks, asks for confirmation and sends the order once. All steps use the same frozen choice.
 * Further taps are ignored meanwhile.
 */
export const submitOrder = async <Choice, Reply>(
  order: Submission<Choice, Reply>,
): Promise<ChangeOutcome<Reply>> => {
  const { pair: symbol, checks = [], declare, confirm, onOutcome = reportOrderOutcome() } = order;
  if (symbol && SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol, $st, isManualTrade: true }))
    return { status: 'stopped', done: 0 };
  /** Set after an accepted order. Runs after the outcome is shown. */
  let runAfterReport: (() => void) | undefined;
  return change({
    lockKey: order.lockKey,
    kind: order.kind,
    choice: order.choice,
    precondition: order.precondition,
    dedupeBy: order.dedupeBy,
    steps: async (choice, tools) => {
      for (const check of checks) await tools.check(() => check(choice));
      await tools.confirmSending(() => declare?.(choice));
      await tools.confirmSending(() => confirm?.(choice));
      const followUp = order.followUp?.(choice);
      const reply = await sendWatched(tools, order, choice, followUp);
      runAfterReport = () => {
        if (followUp) void runFollowUp(followUp);
        order.afterAccepted?.(reply, choice);
      };
      return reply;
    },
    onOutcome: (outcome) => {
      // The server had already accepted an identical order, but the user may have intended a second one.
      if (outcome.status === 'accepted' && outcome.isEarlier) toast($st('order_earlier'), 6000);
      else onOutcome(outcome);
      if (mayHaveSucceeded(outcome)) order.clearForm?.(outcome);
      runAfterReport?.();
    },
  });
};

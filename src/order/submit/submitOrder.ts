import { filter, type Observable, tap } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { $st } from '@/base/texts/translate';
import type { Basis } from '@/change/basis';
import { change, type Found, isUnknown, type Tools } from '@/change/change';
import type { Check } from '@/change/checks';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { type FollowUp, runFollowUp } from '@/change/recovery/followUps';
import type { What } from '@/change/recovery/provenBy';
import { type ChangeOutcome, mayHaveSucceeded } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { userChange$ } from '@/network/user/userChange';
import { withTimeout } from '@/network/withTimeout';
import { reportOrderOutcome } from './reportOrderOutcome';
import { sendOrder } from './sendOrder';

/** Looks at an order before its sheet, and once more after the user's yes. */
export type OrderCheck<Choice> = (choice: Choice) => ReturnType<Check>;

export interface Submission<Choice, Reply> {
  /** What takes one order at a time: `futures/order/BTC.PERP/USDT`. `useBusy` tells of it while it is under way. */
  lockKey: string;
  /** What it trades: nothing goes out while that is under maintenance. Who only wants out may always try, and names none. */
  pair: ExchangeSymbol | undefined;
  what: What;
  /** All that the user chose, as plain data. Every step reads this one frozen copy, and never the form. */
  choice: Choice;
  /** What the user's confirmation is based on. */
  basis: Basis<Choice>;
  /** What the user has typed of it, where it holds more: prices, and what can be spent. See `change`. */
  dedupeBy?: (choice: Choice) => unknown;
  /** One after the other. They read market prices afresh. */
  checks?: readonly OrderCheck<Choice>[];
  /** What the user has to declare before; nothing where that isn't asked for. */
  declare?: (choice: Choice) => Observable<boolean> | undefined;
  /** The sheet that says what will be sent. Nothing for users who don't want to be asked. */
  confirm?: (choice: Choice) => Observable<boolean>;
  /** `txnID` proves that the user has confirmed this very order. */
  send: (choice: Choice, once: string, txnID?: string) => Observable<Reply>;
  /** What became of a request whose answer was lost. */
  find: (choice: Choice, sent: SentRequest) => Observable<Found<Reply>>;
  /** How the user confirms an order that the server holds: `useCreateOrderCheck` gives it. */
  verify?: CreateOrderVerify;
  /** Reads orders and positions anew when nobody knows how the order has ended. Until then no other one goes out. */
  reload?: () => Promise<unknown>;
  /** What follows an accepted order. */
  after?: (reply: Reply, choice: Choice) => void;
  /** Empties the form: also where nobody knows what became of the order, nothing is left that a second tap could send again. */
  empty?: (end: ChangeOutcome<Reply>) => void;
  /** The step that follows the order, such as setting its stop-loss. It also runs after a lost response or a restart. */
  followUp?: (choice: Choice, reportLate: (reply: Reply) => void) => FollowUp;
  /** Tells the user of each end, in place of the common messages. */
  tell?: (end: ChangeOutcome<Reply>) => void;
}

/** Milliseconds that the next order waits for the lists after an unknown end. */
const reloadTime = 5000;

/** Sends a confirmed order. Warns users who sign out before the response, and reloads the lists if it is lost. */
const sendWatched = async <Choice, Reply>(
  tools: Tools,
  { lockKey, send, find, verify, reload }: Submission<Choice, Reply>,
  choice: Choice,
  followUp: FollowUp | undefined,
): Promise<Reply> => {
  const request: { state: 'idle' | 'sent' | 'lost' } = { state: 'idle' };
  const watched = (sending: Observable<Reply>) =>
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
  // The stop-loss can't be set for a user who has signed out.
  const leaving = userChange$
    .pipe(filter(() => followUp?.handler.isUrgent === true && request.state !== 'idle'))
    .subscribe(() => showPersistentNotice($st('order_unguarded'), 'order without its stops'));
  try {
    return await sendOrder(tools, {
      lockKey,
      request: (once, txnID) => watched(send(choice, once, txnID)),
      look: (sent) => find(choice, sent),
      verify,
      followUp,
    });
  } catch (error) {
    if (request.state === 'lost' && reload) await withTimeout(reload(), reloadTime).catch(() => {});
    throw error;
  } finally {
    leaving.unsubscribe();
  }
};

/**
 * Places a manual order: runs the checks, asks for confirmation and sends the order once. All steps use the same frozen choice.
 * Further taps are ignored meanwhile.
 */
export const submitOrder = async <Choice, Reply>(
  order: Submission<Choice, Reply>,
): Promise<ChangeOutcome<Reply>> => {
  const { pair: symbol, checks = [], declare, confirm, tell = reportOrderOutcome() } = order;
  if (symbol && SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol, $st, isManualTrade: true }))
    return { end: 'stopped', done: 0 };
  /** Runs after the outcome is shown. */
  let follow: (() => void) | undefined;
  return change({
    lockKey: order.lockKey,
    what: order.what,
    choice: order.choice,
    basis: order.basis,
    dedupeBy: order.dedupeBy,
    steps: async (choice, tools) => {
      for (const look of checks) await tools.check(() => look(choice));
      if (!tools.isRefused()) {
        const declaration = declare?.(choice);
        if (declaration) await tools.ask(declaration);
        if (confirm) await tools.ask(confirm(choice));
      }
      const followUp = order.followUp?.(choice, (found) => tell({ end: 'accepted', reply: found }));
      const reply = await sendWatched(tools, order, choice, followUp);
      follow = () => {
        if (followUp) void runFollowUp(followUp);
        order.after?.(reply, choice);
      };
      return reply;
    },
    tell: (end) => {
      // The user may have wanted a second order of the same kind.
      if (end.end === 'accepted' && end.isEarlier) toast($st('order_earlier'), 6000);
      else tell(end);
      if (mayHaveSucceeded(end)) order.empty?.(end);
      follow?.();
    },
  });
};

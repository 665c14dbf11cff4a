import { filter, type Observable, tap } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { $st } from '@/base/texts/translate';
import type { Basis } from '@/change/basis';
import { change, type Found, isUnknown, type Tools } from '@/change/change';
import type { Check } from '@/change/checks';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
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
  /** What an order must not stand without, such as its stop-loss: set also when it is only seen after an unknown end. */
  guard?: (reply: Reply) => void;
  /** Tells the user of each end, in place of the common messages. */
  tell?: (end: ChangeOutcome<Reply>) => void;
}

/** Milliseconds that the next order waits for the lists after an unknown end. */
const reloadTime = 5000;

/** All that can happen to an order between its yes and its end. */
const sendWatched = async <Choice, Reply>(
  tools: Tools,
  { lockKey, send, find, verify, guard, reload, tell = reportOrderOutcome() }: Submission<Choice, Reply>,
  choice: Choice,
): Promise<Reply> => {
  const request: { is: 'here' | 'on its way' | 'lost' } = { is: 'here' };
  const watched = (sending: Observable<Reply>) =>
    sending.pipe(
      tap({
        subscribe: () => {
          request.is = 'on its way';
        },
        error: (error: unknown) => {
          request.is = isUnknown(error) ? 'lost' : 'here';
        },
      }),
    );
  // Whoever signs out now leaves an order behind whose stop-loss nobody can set any more.
  const leaving = userChange$
    .pipe(filter(() => guard !== undefined && request.is !== 'here'))
    .subscribe(() => showPersistentNotice($st('order_unguarded'), 'order without its stops'));
  try {
    return await sendOrder(tools, {
      lockKey,
      request: (once, txnID) => watched(send(choice, once, txnID)),
      look: (sent) => find(choice, sent),
      verify,
      onSeenLate: guard,
      onSettled: guard && ((seen) => tell({ end: 'accepted', reply: seen })),
    });
  } catch (error) {
    if (request.is === 'lost' && reload) await withTimeout(reload(), reloadTime).catch(() => {});
    throw error;
  } finally {
    leaving.unsubscribe();
  }
};

/**
 * The way of every order that is placed by hand, from the tap to its end: one frozen record, checks, the user's yes to
 * what that record says, sent once. A second tap meanwhile does nothing, and a "no" anywhere stops it.
 */
export const submitOrder = async <Choice, Reply>(
  order: Submission<Choice, Reply>,
): Promise<ChangeOutcome<Reply>> => {
  const { pair: symbol, checks = [], declare, confirm, tell = reportOrderOutcome() } = order;
  if (symbol && SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol, $st, isManualTrade: true }))
    return { end: 'stopped', done: 0 };
  /** What an accepted order leads to, after its user has been told of it. */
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
      const reply = await sendWatched(tools, order, choice);
      follow = () => {
        order.guard?.(reply);
        order.after?.(reply, choice);
      };
      return reply;
    },
    tell: (end) => {
      // Who buys the same again on purpose must know that this was not it.
      if (end.end === 'accepted' && end.isEarlier) toast($st('order_earlier'), 6000);
      else tell(end);
      if (mayHaveSucceeded(end)) order.empty?.(end);
      follow?.();
    },
  });
};

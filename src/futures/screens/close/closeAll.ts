import type { ReactNode } from 'react';
import { defer, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { reliesOn } from '@/change/basis';
import { change } from '@/change/change';
import { AlertOb } from '@/component/alert/AlertOb';
import { toast } from '@/component/toast/toast';
import { positionGone } from '@/futures/account/livePosition';
import type { ClosedPositions } from '@/futures/close/closeEach';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import type { CustomOrderSide } from '@/order/terms';

interface Closing<Position> {
  /** What takes one closing of all at a time. */
  lockKey: string;
  positions: readonly Position[];
  idOf: (position: Position) => string;
  /** Its pair, as BASE/QUOTE. */
  pairOf: (position: Position) => string;
  /** The order at the market that closes one; its quantity is in the base coin. */
  orderOf: (position: Position) => { symbol: string; side: CustomOrderSide; quantity: string };
  /** What they come to together. */
  totals: ReactNode;
  /** All that are open now. */
  readOpen: () => Promise<readonly Position[]>;
  close: (positions: readonly Position[]) => Promise<ClosedPositions<Position>>;
}

/** Closes the positions that a list shows, whichever kind they are of, and says which of them are still open. */
export const closeAll = <Position>({
  lockKey,
  positions,
  idOf,
  pairOf,
  orderOf,
  totals,
  readOpen,
  close,
}: Closing<Position>) => {
  /** Whether it holds more than its user has seen, or was turned round. */
  const isMore = (position: Position) => {
    const shown = positions.find((one) => idOf(one) === idOf(position));
    if (!shown) return true;
    const [before, now] = [orderOf(shown), orderOf(position)];
    return now.side !== before.side || new SafeDecimal(now.quantity).greaterThan(before.quantity);
  };
  const pairsOf = (some: readonly Position[]) =>
    [...new Set(some.map((position) => pairOf(position).replace('.PERP', '')))].join(', ');
  /** The displayed positions that are still open. */
  let held: readonly Position[] = [];
  return change({
    lockKey,
    what: 'futures.close',
    choice: positions.map(idOf),
    basis: reliesOn({
      seen: positions,
      load: () =>
        defer(readOpen).pipe(
          map((open) => {
            const ids = new Set(positions.map(idOf));
            held = open.filter((position) => ids.has(idOf(position)));
            return held;
          }),
        ),
      isStillFine: (open) => !open.some(isMore),
    }),
    steps: async (_, { ask, check, checkAgain }) => {
      await ask(
        AlertOb({
          title: $st('close_all_title', { count: positions.length }),
          content: $st('close_all_text', { pairs: pairsOf(positions) }),
          children: totals,
          okText: $st('close_all'),
        }),
      );
      for (const position of positions) {
        const { symbol, ...order } = orderOf(position);
        const [base = '', quote = ''] = symbol.split('/');
        await check(() =>
          checkSlippageWithWarning({
            title: $st('close_all_slippage', { pair: pairsOf([position]) }),
            pair: { base, quote },
            ...order,
            quantityType: 'base',
            tradeType: 'futures_close',
          }),
        );
      }
      await checkAgain();
      // A stop order may have closed them all.
      if (!held.length) throw positionGone();
      const { successPositions: closed, errorPositions: left, openPositions: unknown } = await close(held);
      const lines = [
        closed.length > 0 && $st('close_all_done', { count: closed.length }),
        left.length > 0 && $st('close_all_left', { pairs: pairsOf(left) }),
        unknown.length > 0 && $st('close_all_unknown', { pairs: pairsOf(unknown) }),
      ].filter(Boolean);
      if (lines.length) toast(lines.join('\n'), lines.length > 1 ? 6000 : undefined);
    },
    tell: reportOrderOutcome(),
  });
};

import type { ReactNode } from 'react';
import { defer } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { AlertOb } from '@/component/alert/AlertOb';
import { toast } from '@/component/toast/toast';
import { positionClosedError } from '@/futures/account/livePosition';
import type { ClosedPositions } from '@/futures/close/closeEach';
import { displayOf } from '@/market/pair/displayOf';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { withTimeout } from '@/network/withTimeout';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import type { CustomOrderSide } from '@/order/terms';

/** Milliseconds to wait for open orders: closing must not be delayed. */
const waitLimit = 3000;

interface Closing<Position> {
  /** Blocks a second request while one is closing all positions. */
  lockKey: string;
  positions: readonly Position[];
  idOf: (position: Position) => string;
  /** Returns the key of the displayed pair, for texts. */
  pairOf: (position: Position) => string;
  /** Returns the market order that closes the position. `symbol` is the traded pair, `quantity` is in the base coin. */
  orderOf: (position: Position) => { symbol: string; side: CustomOrderSide; quantity: string };
  /** Totals of the positions, shown in the confirmation. */
  totals: ReactNode;
  /** Returns the ids of positions that an open order of the user still increases. By default none. */
  fetchGrowing?: () => Promise<readonly string[]>;
  /** Loads all positions that are open now. */
  readOpen: () => Promise<readonly Position[]>;
  close: (positions: readonly Position[]) => Promise<ClosedPositions<Position>>;
}

/**
 * Closes the listed positions, manual or one-click, and reports which of them are still open.
 *
 * After the user's confirmation, the positions are loaded again. Those that have been closed meanwhile are left out. If one has
 * changed sides, or has grown although no open order of the user increases it, nothing is closed.
 */
export const closeAll = <Position>({
  lockKey,
  positions,
  idOf,
  pairOf,
  orderOf,
  totals,
  fetchGrowing = async () => [],
  readOpen,
  close,
}: Closing<Position>) => {
  const nameOf = (position: Position) => {
    const [base = '', quote = ''] = pairOf(position).split('/');
    const { baseDisplay, quoteDisplay } = displayOf(base, quote);
    // Pairs that are no longer listed have no display name.
    return `${baseDisplay.replace('.PERP', '')}/${quoteDisplay}`;
  };
  const pairsOf = (list: readonly Position[]) => [...new Set(list.map(nameOf))].join(', ');
  // Requested at the tap, as the order can be filled completely before the user confirms.
  const growing = withTimeout(fetchGrowing(), waitLimit).catch((): readonly string[] => []);
  /** The displayed positions that are still open, as of the last `updateStillOpen`. */
  let stillOpen: readonly Position[] = [];
  /** Loads `stillOpen`, and throws if one of these positions has changed so that it must not be closed. */
  const updateStillOpen = async () => {
    const [open, growingIds] = await Promise.all([readOpen(), growing]);
    const displayedOrders = new Map(positions.map((position) => [idOf(position), orderOf(position)]));
    stillOpen = open.filter((position) => displayedOrders.has(idOf(position)));
    const changed = stillOpen.filter((position) => {
      const displayed = displayedOrders.get(idOf(position));
      const { side, quantity } = orderOf(position);
      if (side !== displayed?.side) return true;
      // The user's own order may enlarge the position while the confirmation is open.
      if (growingIds.includes(idOf(position))) return false;
      return new SafeDecimal(quantity).greaterThan(displayed.quantity);
    });
    if (changed.length) throw new OutdatedError($st('change_outdated_values', { values: pairsOf(changed) }));
  };
  return change({
    lockKey,
    kind: 'futures.close',
    choice: positions.map(idOf),
    precondition: { check: () => defer(updateStillOpen) },
    steps: async (_, { askUser, check, checkAgain }) => {
      await askUser(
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
      // Runs the precondition, `updateStillOpen`.
      await checkAgain();
      // Stop orders may have closed all of them meanwhile.
      if (!stillOpen.length) throw { ...positionClosedError(), message: $st('close_all_gone') };
      // `openPositions` got no response in time, so they may still be closing.
      const {
        successPositions: closed,
        errorPositions: rejected,
        openPositions: unknown,
      } = await close(stillOpen);
      // An order is also rejected if a stop order or another device has closed the position first. Only the others are reported.
      const openIds = rejected.length ? (await readOpen().catch(() => rejected)).map(idOf) : [];
      const notClosed = rejected.filter((position) => openIds.includes(idOf(position)));
      const wereAllClosedBefore = !closed.length && !notClosed.length && !unknown.length;
      const lines = [
        closed.length > 0 && $st('close_all_done', { count: closed.length }),
        notClosed.length > 0 && $st('close_all_left', { pairs: pairsOf(notClosed) }),
        unknown.length > 0 && $st('close_all_unknown', { pairs: pairsOf(unknown) }),
        wereAllClosedBefore && $st('close_all_gone'),
      ].filter(Boolean);
      toast(lines.join('\n'), lines.length > 1 ? 6000 : undefined);
    },
    // Without a success message, as `steps` shows the result.
    onOutcome: reportOrderOutcome(),
  });
};

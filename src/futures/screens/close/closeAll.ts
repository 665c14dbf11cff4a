import { $st } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { AlertOb } from '@/component/alert/Alert';
import { change } from '@/component/change/change';
import { toast } from '@/component/toast/toast';
import { tellOrder } from '@/trade_api/submit/tellOrder';
import type { FuturesPosition } from '../../account/customAsset';
import { customAssets } from '../../account/futuresAccount';
import { readAccountAnew } from '../../account/livePosition';
import { FutureOrdersCloseAllPositions } from '../../close/closePositions';

interface Closing<Position> {
  /** What takes one closing of all at a time. */
  thing: string;
  positions: readonly Position[];
  idOf: (position: Position) => string;
  /** Its pair, as BASE/QUOTE. */
  pairOf: (position: Position) => string;
  /** Closes them, and tells what has become of each. */
  close: (ids: readonly string[]) => Promise<Record<'closed' | 'left' | 'unknown', readonly Position[]>>;
}

/** Closes the positions that a list shows, whichever kind they are of, and says which of them are still open. */
export const closeAll = <Position>(
  { thing, positions, idOf, pairOf, close }: Closing<Position>,
  theme: Theme,
) => {
  const pairsOf = (some: readonly Position[]) =>
    [...new Set(some.map((position) => pairOf(position).replace('.PERP', '')))].join(', ');
  return change({
    thing,
    what: 'close',
    choice: positions.map(idOf),
    steps: async (ids, { ask }) => {
      await ask(
        AlertOb({
          theme,
          title: $st('close_all_title', { count: positions.length }),
          content: $st('close_all_text', { pairs: pairsOf(positions) }),
          cancelText: $st('button_cancel'),
          okText: $st('close_all_yes'),
        }),
      );
      const { closed, left, unknown } = await close(ids);
      const lines = [
        closed.length > 0 && $st('close_all_done', { count: closed.length }),
        left.length > 0 && $st('close_all_left', { pairs: pairsOf(left) }),
        unknown.length > 0 && $st('close_all_unknown', { pairs: pairsOf(unknown) }),
      ].filter(Boolean);
      if (lines.length) toast(lines.join('\n'), lines.length > 1 ? 6000 : undefined);
    },
    tell: tellOrder(),
  });
};

export const allPositionsInWork = 'futures/positions/all';

/** One that has opened since the list was drawn stays. */
export const closeAllPositions = (shown: readonly FuturesPosition[], theme: Theme) =>
  closeAll(
    {
      thing: allPositionsInWork,
      positions: shown,
      idOf: ({ position_id }) => position_id,
      pairOf: ({ symbol }) => symbol,
      close: async (ids) => {
        await readAccountAnew();
        const held = ids.flatMap((id) => customAssets.read()?.positionIdMap[id] ?? []);
        if (!held.length) throw { code: 'POSITION_CLOSED', message: $st('position_gone') };
        const ends = await FutureOrdersCloseAllPositions(held);
        await readAccountAnew();
        return { closed: ends.successPositions, left: ends.errorPositions, unknown: ends.openPositions };
      },
    },
    theme,
  );

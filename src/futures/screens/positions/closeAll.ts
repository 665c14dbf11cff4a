/*
 * Closes a given set of positions after a confirmation and reports the outcome in one toast. The
 * account is read again both before the closing, to drop positions that are gone, and after it,
 * before the result is told.
 */
import { $st } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { AlertOb } from '@/component/alert/Alert';
import { change } from '@/component/change/change';
import { toast } from '@/component/toast/toast';
import type { FuturesPosition } from '../../account/customAsset';
import { customAssets } from '../../account/futuresAccount';
import { type ClosedPositions, FutureOrdersCloseAllPositions } from '../../order/closePositions';
import { readAccountAnew } from '../../account/livePosition';

/**
 * One key for the whole action, whichever positions are chosen.
 */
export const allPositionsInWork = 'futures/positions/all';

/**
 * Names each pair once: two positions in `BTC.PERP/USDT` and one in `ETH.PERP/USDT` give
 * "BTC/USDT, ETH/USDT".
 */
const pairsOf = (positions: readonly FuturesPosition[]) =>
  [...new Set(positions.map(({ symbol }) => symbol.replace('.PERP', '')))].join(', ');

const tellClosed = ({
  successPositions,
  errorPositions,
  openPositions,
}: ClosedPositions<FuturesPosition>) => {
  // Empty groups yield `false` and are filtered out, so a complete success is a single line.
  const lines = [
    successPositions.length > 0 && $st('close_all_done', { count: successPositions.length }),
    errorPositions.length > 0 && $st('close_all_left', { pairs: pairsOf(errorPositions) }),
    openPositions.length > 0 && $st('close_all_unknown', { pairs: pairsOf(openPositions) }),
  ].filter(Boolean);
  if (lines.length) toast(lines.join('\n'), lines.length > 1 ? 6000 : undefined);
};

/** Closes the positions that the list shows, and no other: one that has opened since stays. */
export const closeAllPositions = async (shown: readonly FuturesPosition[], theme: Theme) => {
  if (!shown.length) return;
  await change({
    thing: allPositionsInWork,
    what: 'close',
    choice: shown.map(({ position_id }) => position_id),
    steps: async (ids, { ask }) => {
      await ask(
        AlertOb({
          theme,
          title: $st('close_all_title', { count: shown.length }),
          content: $st('close_all_text', { pairs: pairsOf(shown) }),
          cancelText: $st('button_cancel'),
          okText: $st('close_all_yes'),
        }),
      );
      // The dialog can stay open for long, so the positions are read after the answer, not before.
      await readAccountAnew();
      // Ids without a position vanish: of 1, 2 and 3, with 2 closed meanwhile, 1 and 3 remain,
      // with their current data.
      const held = ids.flatMap((id) => customAssets.read()?.positionIdMap[id] ?? []);
      if (!held.length) throw { code: 'POSITION_CLOSED', message: $st('position_gone') };
      const closed = await FutureOrdersCloseAllPositions(held);
      await readAccountAnew();
      tellClosed(closed);
    },
  });
};

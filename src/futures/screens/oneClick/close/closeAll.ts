/*
 * Closes a list of one-click positions after a single confirmation and sums up the results in one
 * toast. The work runs as one `change` under a shared key, with the ids of the listed positions as
 * its choice. After the question, the closes run side by side, and their ends are sorted into
 * closed, still open and unknown.
 */
import { $st } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { AlertOb } from '@/component/alert/Alert';
import { change } from '@/component/change/change';
import { toast } from '@/component/toast/toast';
import type { SimpleFuturesOrder } from '../../../oneClick/oneClickOrder';
import { closePosition } from '../../../oneClick/positionChanges';

export const allOneClickInWork = 'oneClick/positions/all';

/**
 * The set names a pair once even if several positions use it: two of BTC.PERP/USDT give
 * "BTC/USDT".
 */
const pairsOf = (orders: readonly SimpleFuturesOrder[]) =>
  [
    ...new Set(orders.map(({ symbolForUI: { base, quote } }) => `${base.replace('.PERP', '')}/${quote}`)),
  ].join(', ');

/** Closes the positions that the list shows, and says which of them are still open. */
export const closeAllOneClick = (shown: readonly SimpleFuturesOrder[], theme: Theme) =>
  change({
    thing: allOneClickInWork,
    what: 'close',
    choice: shown.map(({ hm_order_id }) => hm_order_id),
    steps: async (_, { ask }) => {
      await ask(
        AlertOb({
          theme,
          title: $st('close_all_title', { count: shown.length }),
          content: $st('close_all_text', { pairs: pairsOf(shown) }),
          cancelText: $st('button_cancel'),
          okText: $st('close_all_yes'),
        }),
      );
      // Starts all closes at once and waits for the last one. Each result keeps its order, because
      // the messages below need the pairs.
      const ends = await Promise.all(
        shown.map(async (order) => ({ order, end: (await closePosition(order, () => {})).end })),
      );
      const inState = (...states: string[]) =>
        ends.filter(({ end }) => states.includes(end)).map(({ order }) => order);
      const [closed, left, unknown] = [
        inState('accepted'),
        inState('refused', 'stopped'),
        inState('unknown'),
      ];
      // Empty groups add no line. With three positions, two accepted and one refused, the toast
      // has two lines and gets the 6000 as its duration.
      const lines = [
        closed.length > 0 && $st('close_all_done', { count: closed.length }),
        left.length > 0 && $st('close_all_left', { pairs: pairsOf(left) }),
        unknown.length > 0 && $st('close_all_unknown', { pairs: pairsOf(unknown) }),
      ].filter(Boolean);
      toast(lines.join('\n'), lines.length > 1 ? 6000 : undefined);
    },
  });

/*
 * Closes the given one-click positions together, with one request for each, and sorts the
 * positions by how their requests have ended.
 */
import type { Theme } from '@/base/theme/theme';
import type { End } from '@/component/change/tellEnd';
import type { SimpleFuturesOrder } from '../../oneClick/oneClickOrder';
import { closeOneClick } from '../../close/closeOneClick';
import { closeAll } from './closeAll';

export const allOneClickInWork = 'oneClick/positions/all';

export const closeAllOneClick = (shown: readonly SimpleFuturesOrder[], theme: Theme) =>
  closeAll(
    {
      thing: allOneClickInWork,
      positions: shown,
      idOf: ({ hm_order_id }) => hm_order_id,
      pairOf: ({ symbolForUI: { base, quote } }) => `${base}/${quote}`,
      close: async () => {
        // The requests run side by side. `Promise.all` keeps their order, so `ends[i]` belongs to
        // `shown[i]`, which `inState` relies on.
        const ends = await Promise.all(shown.map((order) => closeOneClick(order, () => {})));
        const inState = (...states: End['end'][]) =>
          shown.filter((_, i) => ends[i] && states.includes(ends[i].end));
        return {
          closed: inState('accepted'),
          left: inState('refused', 'stopped'),
          unknown: inState('unknown'),
        };
      },
    },
    theme,
  );

import { map } from 'rxjs';
import { change } from '@/component/change/change';
import { findSent } from '@/component/change/findSent';
import type { End } from '@/component/change/tellEnd';
import { queries } from '@/network/query/queries';
import { recordsOf } from '@/trade_api/orders/fields';
import { changeCoinCostPrice, queryCoinPriceChangeList } from './journalRequests';

/** Notes what a coin has cost by its user's own word. */
export const saveCostPrice = (chosen: { coin: string; cost_price: string }, tell: (end: End) => void) =>
  change({
    thing: `cost/${chosen.coin}`,
    what: 'change',
    choice: chosen,
    steps: (choice, { send }) =>
      send<{ id?: string }>(
        (id) => changeCoinCostPrice(choice, id),
        (sent) =>
          queryCoinPriceChangeList({ coin: choice.coin }).pipe(
            map(({ list }) =>
              findSent(
                recordsOf(list),
                sent,
                { id: 'id', ownId: 'client_order_id', time: 'create_time' },
                { cost_price: choice.cost_price },
              ),
            ),
            map((found) => found && { id: String(found.id) }),
          ),
      ),
    tell: (end) => {
      void queries.refresh(['wallet', 'journal']);
      tell(end);
    },
  });

import { map } from 'rxjs';
import { change } from '@/component/change/change';
import type { End } from '@/component/change/tellEnd';
import { now } from '@/network/clock/now';
import { queries } from '@/network/query/queries';
import { numberOf, recordsOf } from '@/trade_api/orders/fields';
import { changeCoinCostPrice, queryCoinPriceChangeList } from './journalRequests';

/** The clocks of phone and servers may differ. */
const minute = 60_000;

/** Notes what a coin has cost by its user's own word. */
export const saveCostPrice = (chosen: { coin: string; cost_price: string }, tell: (end: End) => void) => {
  const start = now() - minute;
  return change({
    thing: `cost/${chosen.coin}`,
    what: 'change',
    choice: chosen,
    steps: (choice, { send }) =>
      send<{ id?: string }>(
        (id) => changeCoinCostPrice(choice, id),
        () =>
          queryCoinPriceChangeList({ coin: choice.coin }).pipe(
            map(({ list }) =>
              recordsOf(list).find(
                ({ cost_price, create_time }) =>
                  Number(cost_price) === Number(choice.cost_price) && numberOf(create_time) > start,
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
};

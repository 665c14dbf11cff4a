import { map } from 'rxjs';
import { change } from '@/change/change';
import { findSent } from '@/change/lost/findSent';
import type { End } from '@/change/tellEnd';
import { defineRecord, id as idField, promisedList, text, time } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { changeCoinCostPrice, queryCoinPriceChangeList } from './journalRequests';

const readChange = defineRecord({
  id: idField(),
  client_order_id: text(),
  create_time: time(),
  cost_price: text(),
});

/** Notes what a coin has cost by its user's own word. */
export const saveCostPrice = (chosen: { coin: string; cost_price: string }, tell: (end: End) => void) =>
  change({
    thing: `cost/${chosen.coin}`,
    what: 'wallet.costPrice',
    choice: chosen,
    steps: (choice, { send }) =>
      send<unknown>(
        (id) => changeCoinCostPrice(choice, id),
        (sent) =>
          queryCoinPriceChangeList({ coin: choice.coin }).pipe(
            map((answer) =>
              findSent(
                promisedList(answer, 'list').map(readChange),
                sent,
                { id: 'id', ownId: 'client_order_id', time: 'create_time' },
                { cost_price: choice.cost_price },
              ),
            ),
          ),
      ),
    tell: (end) => {
      void queries.refresh(['wallet', 'journal']);
      tell(end);
    },
  });

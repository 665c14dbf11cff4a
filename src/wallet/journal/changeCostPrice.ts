import { map } from 'rxjs';
import { CancelledSince, change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { findCreatedRecord } from '@/change/recovery/findCreatedRecord';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { defineRecord, id as idField, requireList, text, time } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { changeCoinCostPrice, queryCoinPriceChangeList } from './journalRequests';

const readChange = defineRecord({
  id: idField(),
  client_order_id: text(),
  create_time: time(),
  cost_price: text(),
});

/** Saves the average cost of a coin, in USDT, that the user has entered. */
export const saveCostPrice = (
  newCost: { coin: string; cost_price: string },
  notify: (outcome: ChangeOutcome) => void,
) =>
  change({
    lockKey: `cost/${newCost.coin}`,
    kind: 'wallet.costPrice',
    choice: newCost,
    precondition: noPrecondition('replaces the average price, however it has changed'),
    steps: (choice, { send }) =>
      send<unknown>(
        (id) => changeCoinCostPrice(choice, id),
        // If the response is lost, this looks for the change in the server's list.
        (sentRequest) =>
          queryCoinPriceChangeList({ coin: choice.coin }).pipe(
            map((response) => {
              const changes = requireList(response, 'list').map(readChange);
              const found = findCreatedRecord(
                changes,
                sentRequest,
                { id: 'id', requestId: 'client_order_id', time: 'create_time' },
                { cost_price: choice.cost_price },
              );
              const isReplaced = found && changes.some(({ create_time }) => create_time > found.create_time);
              // A replaced price counts as cancelled, so that entering it again sends a new request.
              return isReplaced ? new CancelledSince(found) : found;
            }),
          ),
      ),
    onOutcome: (outcome) => {
      void queries.refresh(['wallet', 'journal']);
      notify(outcome);
    },
  });

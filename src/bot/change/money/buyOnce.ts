import { filter, map, type Observable, take, takeUntil, timer } from 'rxjs';
import { changeBot } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { type TransferResult, transferResultOf, waitForTransfer } from '@/bot/change/transferOfBot';
import { executeOrder as executeBotAction } from '@/bot/copy/orderActions';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { hosts, poll, sendQuery } from '@/network/request/requests';
import { transferableFundsOf } from './transferableFundsOf';
import type { TransferOptions } from './TransferOptions';

/** Maximum wait for the result of a purchase. */
const waitLimit = 3 * minute;

/** Waits for the result of an extra purchase. Completes without one after `waitLimit`. */
const purchaseResultOf = (action_id: unknown, hm_order_id: string): Observable<TransferResult> =>
  poll(1000, () =>
    sendQuery(`${hosts().kolTApi}/enhanced_aip/transfer_info`, { action_id, hm_order_id }),
  ).pipe(
    map((response) => toRecordOrEmpty(response)),
    filter(({ status }) => status === 'finished' || status === 'failed'),
    take(1),
    takeUntil(timer(waitLimit)),
    map(({ status }) => ({ state: status === 'finished' ? 'done' : 'failed' })),
  );

/**
 * Makes an extra purchase for a recurring plan. Nothing is sent if another device has changed its distribution among the
 * coins since the form opened.
 */
export const buyOnce = defineBotChange({
  ifUnchanged: (bot) => ({ coins: transferableFundsOf(bot)?.shares }),
  run: (bot, amount: string, { onAccepted, onOutcome }: TransferOptions) =>
    changeBot(
      bot,
      'buy once',
      { amount },
      async (requested, { send }) => {
        const { id, orderType: hm_order_type } = bot;
        // Despite its name, `copy_hm_order_id` is the id of the plan itself: nothing is copied.
        const purchase = {
          action: 'invest_in',
          hm_order_type,
          copy_hm_order_id: id,
          amount: requested.amount,
        };
        // Not sent, as `request` has its own body. After a lost response, the app searches the bot's history for these values. The coin
        // isn't among them, as the records of purchases omit it.
        const valuesInHistory = { direction: 'in', amount: requested.amount };
        const responseOrRecord = await send('transfer', valuesInHistory, {
          request: (requestId) => executeBotAction(purchase, requestId),
          createsRecord: true,
        });
        onAccepted();
        // The response contains an `action_id`. After a lost response, this is the record that was found instead. It has none.
        const { action_id } = responseOrRecord;
        return waitForTransfer(
          action_id ? purchaseResultOf(action_id, id) : transferResultOf(bot, responseOrRecord),
        );
      },
      onOutcome,
    ),
});

import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { type End, tellEnd } from '@/change/tellEnd';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { refreshDual } from '@/earn/dual/refreshDual';
import { type DualOrderRecord, DualOrderRedeemState } from '@/earn/dual/terms';
import { orderInWork } from './orderInWork';
import { type Redeemed, redeemSteps } from './redeemSteps';

export const tellRedeemed = (end: End<Redeemed>) => {
  refreshDual();
  const isPaid = end.end === 'accepted' && end.reply.isSeen;
  tellEnd($st(isPaid ? 'dual_redeemed' : 'earn_redeem_on_its_way'))(end);
};

/** Leaves an investment that was made by hand. `shown` is what its user has seen that it pays. */
export const redeemEarly = (order: DualOrderRecord, shown: string): Promise<End<Redeemed>> => {
  const { client_dual_id } = order;
  return change({
    thing: orderInWork(client_dual_id),
    what: 'earn.redeemDual',
    choice: { client_dual_id, shown },
    sameBy: (choice) => choice.client_dual_id,
    steps: (choice, tools) =>
      redeemSteps(
        order,
        choice.shown,
        {
          send: (request, once) => DCMV2.redeem({ client_dual_id, ...request }, once),
          isRedeemed: () =>
            DCMV2.queryInvestInfo(order).pipe(
              map(({ redeem_state }) => redeem_state === DualOrderRedeemState.REDEEMED),
            ),
        },
        tools,
      ),
    tell: tellRedeemed,
  });
};

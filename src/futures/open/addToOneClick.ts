/*
 * Raises the investment of a running position as one change on its order id. The steps run in a
 * fixed order: amount, precheck, slippage question, request. A failure in one ends the change
 * before anything is sent.
 */
import { firstValueFrom } from 'rxjs';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Data } from '@/trade_api/orders/fields';
import { given } from '@/trade_api/requests';
import { checkSlippageWithWarning } from '@/trade_api/submit/checkSlippage';
import type { OneClickPosition } from '../oneClick/OneClickPosition';
import { findOnce, followed, type Market, oneClickInWork } from '../oneClick/oneClickInWork';
import { addPosition, precheckAddPosition } from '../oneClick/OneClickAPI';
import { tradeError } from '../terms/tradeErrors';

/** Puts more money into a position, at its leverage. */
export const addToOneClick = (
  { hm_order_id, quote_invest: before, base, quote, side, leverage = '1' }: OneClickPosition,
  quote_invest: string,
  tell: (end: End<Data>) => void = tellEnd(),
  { slippage }: Market = {},
): Promise<End<Data>> => {
  // Strictly greater than the investment before the change: with 100 before, an order that still
  // shows 100 doesn't count as raised, one with 150 does.
  const isRaised = (order: OneClickPosition) =>
    new SafeDecimal(order.quote_invest).greaterThan(new SafeDecimal(before));
  return change({
    thing: oneClickInWork(hm_order_id),
    what: 'raise',
    choice: { hm_order_id, quote_invest, ...given({ slippage }) },
    steps: async (added, { ask, send }) => {
      if (!new SafeDecimal(added.quote_invest).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
      // An error here rejects, so the user isn't asked about slippage for an addition that can't
      // go through.
      await firstValueFrom(precheckAddPosition(added));
      // A missing slippage and one of '0' both lead to the question. It is asked about the
      // leveraged value: 50 at a leverage of 3 is checked as 150.
      if (!Number(slippage))
        await ask(
          checkSlippageWithWarning({
            pair: { base, quote },
            side,
            quantity: new SafeDecimal(added.quote_invest).times(leverage).toFixed(),
            quantityType: 'quote',
            tradeType: 'futures',
          }),
        );
      return send((once) => addPosition(added, once), findOnce(hm_order_id, isRaised));
    },
    tell: followed(tell),
  });
};

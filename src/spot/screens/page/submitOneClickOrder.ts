import { of, switchMap } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { DataReportTool } from '@/base/report/DataReportTool';
import { noPrecondition } from '@/change/precondition';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { submitOrder } from '@/order/submit/submitOrder';
import { createOneClickSpotOrder, oneClickRequestOf } from '@/spot/oneClick/createOneClickSpotOrder';
import { SpotLiteApi } from '@/spot/oneClick/SpotLiteApi';
import { refreshSpotLiteOrders } from '@/spot/oneClick/spotLiteOrders';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { reportCoinOrder } from '@/spot/orders/reportSpotOrder';
import { checkSpotSize, type SpotUIOrder } from '@/spot/orders/spotOrderSize';
import { confirmSpotOrder } from './confirmSpotOrder';
import { createPriceGuard } from './createPriceGuard';
import {
  checkForm,
  checkMarketOrder,
  confirmCoinRisks,
  dedupeKeyOf,
  requiresConfirmation,
  type SpotOptions,
} from './orderChecks';

export interface OneClickChoice extends Pick<SpotUIOrder, 'symbol' | 'side' | 'amount'> {
  /** Fraction of the price; "0" for no limit. */
  slippage: string;
  /** `slippage` is the recommended one. */
  isAiSlippage: boolean;
}

const orderType = 'ONE_CLICK';

/** The order as form values. `curPrice`: the market price that the user has seen. */
const formOf = ({ symbol, side, amount }: OneClickChoice, curPrice: number): SpotUIOrder => ({
  symbol,
  side,
  amount,
  orderType,
  curPrice,
});

/** Submits an order at the best price, which the exchange fills within a slippage limit. It needs no verification. */
export const submitOneClickOrder = (
  choice: OneClickChoice,
  { available, mayTrade, clearForm, feeRate, displayedPrice }: Omit<SpotOptions, 'askUserToVerify'>,
) => {
  const { base, quote } = choice.symbol;
  const needsConfirmation = requiresConfirmation({ displayedPrice });
  // Rejects the order if the price becomes much worse than the one that the user has seen (`seenPrice`). Without a confirmation, that
  // is the price of the form. With one, it is the price on it, which the first run of `priceGuard.check` loads.
  const priceGuard = createPriceGuard(choice, needsConfirmation ? undefined : displayedPrice);
  return submitOrder({
    lockKey: spotFormLockKey(choice.symbol.symbol),
    pair: choice.symbol,
    kind: 'spot.createOneClick',
    choice,
    precondition: noPrecondition('a new order changes no existing record; `checks` compare prices'),
    // Leaves out the slippage, as the recommended one can load between two taps.
    dedupeBy: ({ symbol, side, amount }) => dedupeKeyOf({ symbol, side, amount }),
    checks: [
      (order) => checkForm({ ...order, orderType }, { available }),
      (order) =>
        priceGuard.check().pipe(
          switchMap(() => {
            // Throws if the pair doesn't allow the size.
            checkSpotSize(formOf(order, priceGuard.seenPrice()));
            // A slippage limit also protects from a thin order book.
            return Number(order.slippage) > 0 ? of(true) : checkMarketOrder(order);
          }),
        ),
    ],
    // Only pairs in the innovation zone require a declaration, which `mayTrade` asks for.
    declare: ({ symbol }) => confirmCoinRisks(symbol, mayTrade),
    confirm: needsConfirmation
      ? (order) =>
          confirmSpotOrder(formOf(order, priceGuard.seenPrice()), {
            slippage: order.slippage,
            isAiSlippage: order.isAiSlippage,
            feeRate,
          })
      : undefined,
    send: (order, requestId) =>
      createOneClickSpotOrder(
        formOf(order, priceGuard.seenPrice()),
        { slippage: order.slippage, key_id: accountInfo.read().apiKey?.key_id },
        requestId,
      ),
    find: (order, sent) =>
      SpotLiteApi.findOrder(sent, oneClickRequestOf(formOf(order, priceGuard.seenPrice()))),
    // `reload` runs after an unknown outcome, `afterAccepted` after an accepted order.
    reload: async () => refreshSpotLiteOrders(),
    afterAccepted: ({ hm_order_id }, { slippage, isAiSlippage }) => {
      DataReportTool.reportEvent('multi_oneclick_create', [DATA_REPORT_CHANNEL.enumFirebase], {
        slippage,
        position_id: hm_order_id,
        source: 'spot_trade',
        is_ai_slippage: isAiSlippage,
      });
      refreshSpotLiteOrders();
    },
    clearForm,
    onOutcome: reportCoinOrder(choice, ({ hm_order_id }) =>
      SpotLiteApi.loadFill(hm_order_id, { base, quote }),
    ),
  });
};

import { switchMap } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { isPriceAsSeen } from '@/futures/open/stillAsSeen';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { DataReportTool } from '@/network/report/DataReportTool';
import { createOneClickSpotOrder } from '@/spot/oneClick/createOneClickSpotOrder';
import { SpotLiteApi } from '@/spot/oneClick/SpotLiteApi';
import { refreshSpotLiteOrders } from '@/spot/oneClick/spotLiteOrders';
import { botRequestOf, spotFormInWork, spotSizeOf, type SpotUIOrder } from '@/spot/orders/spotOrder';
import { GetAppPreferences } from '@/trade_api/choices/appPreferences';
import { querySymbolTicker } from '@/trade_api/spot/tickers';
import { submitOrder } from '@/trade_api/submit/submitOrder';
import { tellFilled } from '../orders/tellSpotOrder';
import { confirmSpotOrder } from './confirmSpotOrder';
import { checkForm, checkMarketOrder, type SpotOptions } from './submitSpotOrder';

export interface OneClickChoice extends Pick<SpotUIOrder, 'symbol' | 'side' | 'amount'> {
  /** A part of the price; "0" for any price. */
  slippage: string;
  /** The slippage is the one that the exchange recommends. */
  isAiSlippage: boolean;
}

const orderType = 'ONE_CLICK';

/** An order at the best price that the exchange fills within a slippage. It needs no further proof of who sends it. */
export const submitOneClickOrder = (
  choice: OneClickChoice,
  { available, mayTrade, after, feeRate }: Omit<SpotOptions, 'verify'>,
) => {
  const { base, quote } = choice.symbol;
  // Only the limits of the pair are checked against it.
  let curPrice = 0;
  return submitOrder({
    thing: spotFormInWork(choice.symbol.symbol),
    what: 'createOneClick',
    choice,
    // What is recommended may arrive between two taps.
    sameBy: ({ side, amount }) => [side, amount],
    checks: [
      (order) => checkForm({ ...order, orderType }, available),
      ({ symbol }) => mayTrade(symbol),
      (order) =>
        querySymbolTicker(base, quote).pipe(
          switchMap((latest) => {
            curPrice = latest;
            spotSizeOf({ ...order, orderType, curPrice });
            return Number(order.slippage) > 0 ? [true] : checkMarketOrder(order);
          }),
        ),
    ],
    confirm: GetAppPreferences('spotTradeOrder')
      ? ({ slippage, isAiSlippage, ...order }) =>
          confirmSpotOrder({ ...order, orderType, curPrice }, { slippage, isAiSlippage, feeRate })
      : undefined,
    stillHolds: ({ symbol, side }) => isPriceAsSeen(symbol, side, curPrice),
    send: ({ slippage, symbol, side, amount }, once) =>
      createOneClickSpotOrder(
        { symbol, side, amount, orderType, curPrice },
        { slippage, key_id: accountInfo.read().apiKey?.key_id },
        once,
      ),
    find: (order, sent) => SpotLiteApi.findOrder(sent, botRequestOf({ ...order, orderType, curPrice })),
    reload: async () => refreshSpotLiteOrders(),
    after: ({ hm_order_id }, { slippage, isAiSlippage }) => {
      DataReportTool.reportEvent('multi_oneclick_create', [DATA_REPORT_CHANNEL.enumFirebase], {
        slippage,
        position_id: hm_order_id,
        source: 'spot_trade',
        is_ai_slippage: isAiSlippage,
      });
      refreshSpotLiteOrders();
      after();
    },
    tell: tellFilled(choice, ({ hm_order_id }) => SpotLiteApi.filledIn(hm_order_id, { base, quote })),
  });
};

import { type Observable, switchMap } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import type { CustomOrderSide } from '@/futures/terms/orders';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { botRequestOf, createSpotOrder, spotFormInWork, spotSizeOf } from '@/spot/orders/spotOrder';
import { findOrderByRequest } from '@/trade_api/spot/spotOrders';
import { querySymbolTicker } from '@/trade_api/spot/tickers';
import { submitOrder } from '@/trade_api/submit/submitOrder';
import { tellOrder } from '@/trade_api/submit/tellOrder';
import { refreshSpotOrders } from '../orders/liveSpotOrders';
import { tellSpotOrder } from '../orders/tellSpotOrder';
import { checkForm, checkMarketOrder } from '../page/submitSpotOrder';
import { sellLater } from './sellLater';

export interface QuickTrade {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  /** What a purchase spends, in the quote coin, or what a sale gives, in the base coin. */
  amount: string;
  /** What was bought goes on sale at twice its price. */
  isDoubleSell: boolean;
}

interface Options {
  /** Of the coin that is given; nothing while it is unknown. The exchange looks too. */
  available?: number;
  verify: CreateOrderVerify;
  /** Nothing for users who don't want to be asked. */
  confirm?: () => Observable<boolean>;
  /** The user would rather set a limit. */
  onLimit: () => void;
  after: () => void;
}

/** Buys or sells a meme coin at the market, and puts on sale what was bought where the user wants that. */
export const submitQuickTrade = async (trade: QuickTrade, options: Options) => {
  const { available, verify, confirm, onLimit, after } = options;
  const { base, quote } = trade.symbol;
  // Only the limits of the pair are checked against it.
  let curPrice = 0;
  const end = await submitOrder({
    thing: spotFormInWork(trade.symbol.symbol),
    what: 'quickTrade',
    choice: trade,
    checks: [
      (order) => checkForm({ ...order, orderType: 'MARKET' }, available),
      (order) =>
        querySymbolTicker(base, quote).pipe(
          switchMap((latest) => {
            curPrice = latest;
            spotSizeOf({ ...order, orderType: 'MARKET', curPrice });
            return checkMarketOrder(order, onLimit);
          }),
        ),
    ],
    confirm,
    send: (order, once, txnID) => createSpotOrder({ ...order, orderType: 'MARKET', curPrice }, once, txnID),
    find: (order, sent) =>
      findOrderByRequest(sent, botRequestOf({ ...order, orderType: 'MARKET', curPrice })),
    verify,
    reload: refreshSpotOrders,
    after: () => {
      void refreshSpotOrders();
      after();
    },
    tell: trade.isDoubleSell ? tellOrder() : tellSpotOrder(trade),
  });
  if (end.end === 'accepted' && trade.isDoubleSell) await sellLater(trade.symbol, end.reply.id);
  return end;
};

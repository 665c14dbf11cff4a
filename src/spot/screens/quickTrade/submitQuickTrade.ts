import { type Observable, switchMap, tap } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp } from '@/change/recovery/followUps';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { submitOrder } from '@/order/submit/submitOrder';
import type { CustomOrderSide } from '@/order/terms';
import { createSpotOrder, spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { findSpotOrder } from '@/spot/orders/findSpotOrder';
import { refreshSpotOrders } from '@/spot/orders/liveSpotOrders';
import { reportSpotOrder } from '@/spot/orders/reportSpotOrder';
import { checkSpotSize, type SpotUIOrder } from '@/spot/orders/spotOrderSize';
import { createPriceGuard } from '@/spot/screens/page/createPriceGuard';
import {
  checkForm,
  checkMarketOrder,
  confirmCoinRisks,
  dedupeKeyOf,
  type SpotOptions,
} from '@/spot/screens/page/orderChecks';
import { sellLaterFollowUp } from './sellLaterFollowUp';

export interface QuickTrade {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  /** Value of a purchase in the quote coin, or quantity of a sale in the base coin. */
  amount: string;
  /** After a purchase, puts the bought coins on sale at twice their price. */
  isDoubleSell: boolean;
}

interface Options {
  /** Balance of the coin that the user pays with. `undefined` while loading: then only the exchange checks it. */
  available?: number;
  askUserToVerify: CreateOrderVerify;
  /** Asks for a declaration, which some pairs require. */
  mayTrade: SpotOptions['mayTrade'];
  /** `undefined` if the user has turned off confirmations. */
  confirm?: () => Observable<boolean>;
  /** Live price that the form and the confirmation show. */
  displayedPrice: () => number | undefined;
  /** Called if the user prefers a limit order. */
  onLimit: () => void;
  /** Clears the form, also after an unknown outcome. */
  clearForm: () => void;
}

/** Submits a market order for a meme coin. With `isDoubleSell`, a sale follows the purchase. */
export const submitQuickTrade = (trade: QuickTrade, options: Options) => {
  const { available, askUserToVerify, mayTrade, confirm, displayedPrice, onLimit, clearForm } = options;
  // Rejects the order if the market price is much worse than the one that the user has seen.
  const priceGuard = createPriceGuard(trade, displayedPrice());
  const formOf = ({ symbol, side, amount }: QuickTrade): SpotUIOrder => ({
    symbol,
    side,
    amount,
    orderType: 'MARKET',
    curPrice: priceGuard.seenPrice(),
  });
  return submitOrder({
    lockKey: spotFormLockKey(trade.symbol.symbol),
    pair: trade.symbol,
    kind: 'spot.quickTrade',
    choice: trade,
    precondition: noPrecondition('a new order changes no existing record; `checks` compare prices'),
    dedupeBy: ({ isDoubleSell, ...order }) => ({ ...dedupeKeyOf(order), isDoubleSell }),
    checks: [
      (order) => checkForm({ ...order, orderType: 'MARKET' }, { available }),
      (order) =>
        priceGuard.check().pipe(
          switchMap(() => {
            // Throws if the pair doesn't allow the size.
            checkSpotSize(formOf(order));
            return checkMarketOrder(order, onLimit);
          }),
        ),
    ],
    declare: ({ symbol }) => confirmCoinRisks(symbol, mayTrade),
    // The confirmation shows live prices, so the user has confirmed the last one.
    confirm: confirm && (() => confirm().pipe(tap(() => priceGuard.updateSeenPrice(displayedPrice())))),
    // `txnID` proves that the user has verified the order.
    send: (order, requestId, txnID) => createSpotOrder(formOf(order), requestId, txnID),
    find: (order, sent) => findSpotOrder(formOf(order), sent),
    askUserToVerify,
    followUp: trade.isDoubleSell ? (order) => createFollowUp(sellLaterFollowUp, formOf(order)) : undefined,
    // `reload` runs after an unknown outcome, `afterAccepted` after an accepted one.
    reload: refreshSpotOrders,
    afterAccepted: () => void refreshSpotOrders(),
    clearForm,
    // The follow-up reports a partly filled purchase together with its sale.
    onOutcome: trade.isDoubleSell ? reportOrderOutcome() : reportSpotOrder({ ...trade, orderType: 'MARKET' }),
  });
};

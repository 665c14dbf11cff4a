import { type Observable, switchMap, tap } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { reliesOnNothing } from '@/change/basis';
import { createFollowUp } from '@/change/recovery/followUps';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { submitOrder } from '@/order/submit/submitOrder';
import type { CustomOrderSide } from '@/order/terms';
import { refreshSpotOrders } from '@/spot/orders/liveSpotOrders';
import {
  createSpotOrder,
  findSpotOrder,
  spotFormLockKey,
  spotSizeOf,
  type SpotUIOrder,
} from '@/spot/orders/spotOrder';
import { tellSpotOrder } from '@/spot/orders/tellSpotOrder';
import { followPrice } from '@/spot/screens/page/followPrice';
import {
  checkForm,
  checkMarketOrder,
  declarationFor,
  dedupeKeyOf,
  type SpotOptions,
} from '@/spot/screens/page/submitSpotOrder';
import { sellLaterFollowUp } from './sellLaterFollowUp';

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
  /** Whether the user may trade the pair: some want a declaration first. */
  mayTrade: SpotOptions['mayTrade'];
  /** Nothing for users who don't want to be asked. */
  confirm?: () => Observable<boolean>;
  /** The price that the form and its sheet show: both follow it. */
  shownPrice: () => number | undefined;
  /** The user would rather set a limit. */
  onLimit: () => void;
  after: () => void;
}

/** Buys or sells a meme coin at the market price. If the user wants that, bought coins go on sale at twice their price. */
export const submitQuickTrade = (trade: QuickTrade, options: Options) => {
  const { available, verify, mayTrade, confirm, shownPrice, onLimit, after } = options;
  const price = followPrice(trade, shownPrice());
  const formOf = ({ symbol, side, amount }: QuickTrade): SpotUIOrder => ({
    symbol,
    side,
    amount,
    orderType: 'MARKET',
    curPrice: price.seen(),
  });
  return submitOrder({
    lockKey: spotFormLockKey(trade.symbol.symbol),
    pair: trade.symbol,
    what: 'spot.quickTrade',
    choice: trade,
    basis: reliesOnNothing('creates an order from the form; `checks` compare prices'),
    dedupeBy: ({ isDoubleSell, ...order }) => ({ ...dedupeKeyOf(order), isDoubleSell }),
    checks: [
      (order) => checkForm({ ...order, orderType: 'MARKET' }, { available }),
      (order) =>
        price.look().pipe(
          switchMap(() => {
            spotSizeOf(formOf(order));
            return checkMarketOrder(order, onLimit);
          }),
        ),
    ],
    declare: ({ symbol }) => declarationFor(symbol, mayTrade),
    confirm: confirm && (() => confirm().pipe(tap(() => price.see(shownPrice())))),
    send: (order, once, txnID) => createSpotOrder(formOf(order), once, txnID),
    find: (order, sent) => findSpotOrder(formOf(order), sent),
    verify,
    followUp: trade.isDoubleSell
      ? (order, reportLate) => createFollowUp(sellLaterFollowUp, formOf(order), { reportLate })
      : undefined,
    reload: refreshSpotOrders,
    after: () => void refreshSpotOrders(),
    empty: after,
    tell: trade.isDoubleSell ? reportOrderOutcome() : tellSpotOrder({ ...trade, orderType: 'MARKET' }),
  });
};

import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ChangeTools } from '@/change/change';
import type { FollowUp } from '@/change/recovery/followUps';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { toNumberOrZero } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { hasEndedUnfilled, querySalesSince } from '@/spot/orders/orderRequests';
import { placeSpotOrder } from '@/spot/orders/placeSpotOrder';
import { feeIn, type SpotOrder } from '@/spot/orders/SpotOrder';
import { waitUntilFilled } from '@/spot/orders/waitUntilFilled';
import { findTrade, OrderNotFilledError, type Trade } from '@/wallet/conversion/findTrade';
import { amountOn } from './coinsToSell';

// Users in the United States move to an edition of the app that lacks some coins. Before, they can sell these for USDT. Coins
// without a USDT pair are sold in two orders: for another coin such as ETH, and then that for USDT.

export interface Pair {
  base: string;
  quote: string;
  /** Not an amount, but the number of decimals of amounts on this pair. Named as in the exchange's records. */
  amount?: number;
}

/** Reduces the record of a pair to what is stored on the device. */
export const toStoredPair = ({ base, quote, amount }: Pair): Pair => ({ base, quote, amount });

/** One of the two orders that sell a coin for USDT through another coin. It is stored on the device. */
export interface SaleStep {
  /** The coin that the user chose to sell. */
  coin: string;
  pair: Pair;
  amount: string;
  /** Pair on which the received coins are sold next. Undefined for the second order. */
  nextPair?: Pair;
  /** The first order sold only a part of the coin. */
  isFirstPartial?: boolean;
}

export const orderOf = ({ pair: { base, quote }, amount }: Pick<SaleStep, 'pair' | 'amount'>) =>
  ({ base, quote, side: 'sell', type: ExchangeOrderType.market, amount }) as const;

/** Places the market order of a step. It may not be filled yet when this resolves: see `soldBy`. */
export const sellAtMarket = async (
  step: Pick<SaleStep, 'pair' | 'amount'>,
  send: ChangeTools['send'],
  followUp?: FollowUp,
) => {
  const order = orderOf(step);
  const trade = await send<Trade>(
    (requestId) =>
      placeSpotOrder({ marketParam: order }, requestId).pipe(map(({ orderId }) => ({ orderId }))),
    (sent) => findTrade(sent, order),
    { createsRecord: true, followUp },
  );
  // Only set if the response was lost, and the order was found in the user's history.
  if (trade.isUntraded) throw new OrderNotFilledError();
  return trade;
};

/** How much of a coin was sold. 'unknown' if the order can't be loaded. */
export type Sold = 'all' | 'part' | 'not' | 'unknown';

export const isCompletelyFilled = ({ exchangeCustomOrder: { filled_amount } }: SpotOrder, amount: string) =>
  new SafeDecimal(filled_amount).greaterThanOrEqualTo(amount);

/** Reads what an order has sold: if the order book is thin, a market order ends partially filled or unfilled. */
export const soldBy = async (
  { pair, amount }: Pick<SaleStep, 'pair' | 'amount'>,
  orderId: string,
): Promise<Sold> => {
  const order = await waitUntilFilled(`${pair.base}/${pair.quote}`, orderId);
  if (!order) return 'unknown';
  if (hasEndedUnfilled(order)) return 'not';
  return isCompletelyFilled(order, amount) ? 'all' : 'part';
};

/**
 * Text about the result of the last order (`sold`). If DOGE was sold for ETH, and that for USDT, `coin` is DOGE, and the last order
 * sold ETH (`pair.base`).
 */
export const soldText = ({ coin, pair, isFirstPartial }: SaleStep, sold: Sold): string => {
  if (sold === 'all') {
    // All of the ETH was sold, but a part of the DOGE is left.
    if (isFirstPartial === true)
      return $st('move_sold_part', { coins: SymbolDataProvider.getCoinDisplay(coin) });
    return $st('move_sold');
  }
  // The user still has ETH, or may have.
  const coins = SymbolDataProvider.getCoinDisplay(pair.base);
  return {
    part: $st('move_sold_part', { coins }),
    not: $st('move_sold_not', { coins }),
    unknown: $st('move_sold_unknown', { coins }),
  }[sold];
};

/** Amount of the quote coin that a sale has brought. */
export const receivedFrom = ({ quote, exchangeCustomOrder: order }: SpotOrder) =>
  // An unknown fee counts as 0. The amount may then exceed the balance, and the exchange rejects the order that sells it.
  new SafeDecimal(order.filled_value).minus(toNumberOrZero(feeIn(quote, order)));

/** Received coins that the user has neither sold nor put on sale since. The rest of the balance isn't part of the sale. */
export const loadUnsold = (sale: SpotOrder, pair: Pair): Observable<string> =>
  querySalesSince(pair, sale.timestamp).pipe(
    map((sales) => {
      // Running orders count in full, as they can still be filled.
      const soldSince = sales.map(({ isRunning, exchangeCustomOrder: order }) =>
        isRunning ? order.amount : order.filled_amount,
      );
      return amountOn(
        pair,
        receivedFrom(sale)
          .minus(SafeDecimal.sum(0, ...soldSince))
          .toFixed(),
      );
    }),
  );

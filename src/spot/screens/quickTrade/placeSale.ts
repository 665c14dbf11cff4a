import { firstValueFrom, map, type Observable } from 'rxjs';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { sendOrder } from '@/order/submit/sendOrder';
import { botRequestOf } from '@/spot/orders/botRequestOf';
import { createSpotOrder } from '@/spot/orders/createSpotOrder';
import { findSpotOrder } from '@/spot/orders/findSpotOrder';
import { findOrderByRequest, hasEndedUnfilled, querySalesSince } from '@/spot/orders/orderRequests';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import type { SpotUIOrder } from '@/spot/orders/spotOrderSize';

/**
 * The user has sold more since the purchase than `expectedSold`. Another sale of all its coins could take some that the user had
 * before.
 */
export class CoinsSoldError extends OutdatedError {
  constructor(
    /** Quantity that the user has sold or put on sale since the purchase. `NaN` if the server omits a quantity. */
    readonly sold: SafeDecimal,
  ) {
    super();
  }
}

const querySoldSince = ({ base, quote, timestamp }: SpotOrder) =>
  querySalesSince({ base, quote }, timestamp).pipe(
    map((orders) =>
      orders.reduce(
        (sum, { isRunning, exchangeCustomOrder: { amount, filled_amount } }) =>
          sum.plus(isRunning ? amount : filled_amount),
        new SafeDecimal(0),
      ),
    ),
  );

const requireNoOtherSales = (purchase: SpotOrder, expectedSold: Numeric): Observable<void> =>
  querySoldSince(purchase).pipe(
    map((sold) => {
      if (!sold.lessThanOrEqualTo(expectedSold)) throw new CoinsSoldError(sold);
    }),
  );

/** Finds the same sale if an earlier call has placed it. Ignores a sale that was cancelled without a fill: it is placed again. */
const findEarlierSale = async (
  lockKey: string,
  purchase: SpotOrder,
  saleOrder: SpotUIOrder,
): Promise<SpotOrder | undefined> => {
  // The request id of the earlier call is unknown. `lockKey` takes its place: it matches no order, so the other values are compared.
  const searchedRequest = { id: lockKey, since: purchase.timestamp };
  const found = await firstValueFrom(findOrderByRequest(searchedRequest, botRequestOf(saleOrder)));
  return found && !hasEndedUnfilled(found) ? found : undefined;
};

/** Also the key of notices about the sale. `purchaseId`: id of the order that bought the coins. */
export const saleLockKey = (purchaseId: string) => `meme/sale/${purchaseId}`;

/** Quantity and limit price, from `saleOf`. */
interface Sale {
  amount: string;
  price: string;
}

interface Options {
  purchaseId: string;
  /**
   * Quantity that the user has sold since the purchase, as far as the app knows: 0, or more if the user now sells the rest. Undefined
   * right after the purchase, when there is nothing to check.
   */
  expectedSold?: Numeric;
  onOutcome: (outcome: ChangeOutcome<PlacedSale>) => void;
}

/** `earlierSale`: an earlier call had already placed the sale, so nothing was sent. */
export interface PlacedSale {
  earlierSale?: SpotOrder;
}

/** Puts the coins of a purchase on sale. Rejected with `CoinsSoldError` if the user has sold coins in the meantime. */
export const placeSale = (
  symbol: ExchangeSymbol,
  purchase: SpotOrder,
  sale: Sale,
  { purchaseId, expectedSold, onOutcome }: Options,
): Promise<ChangeOutcome<PlacedSale>> => {
  const lockKey = saleLockKey(purchaseId);
  return change({
    lockKey,
    kind: 'spot.sellLater',
    choice: { symbol, ...sale },
    precondition:
      expectedSold === undefined
        ? noPrecondition('sells what the purchase brought, which was just loaded')
        : { check: () => requireNoOtherSales(purchase, expectedSold) },
    dedupeBy: () => purchaseId,
    steps: async (choice, tools) => {
      // The type requires `curPrice`, but only market orders use it.
      const saleOrder = { ...choice, side: 'SELL', orderType: 'LIMIT', curPrice: choice.price } as const;
      // A sale of the rest comes after an earlier sale, and doesn't repeat it.
      const isRest = new SafeDecimal(expectedSold ?? 0).greaterThan(0);
      const earlierSale = isRest ? undefined : await findEarlierSale(lockKey, purchase, saleOrder);
      if (earlierSale) return { earlierSale };
      await sendOrder(tools, {
        lockKey,
        request: (requestId, txnID) => createSpotOrder(saleOrder, requestId, txnID),
        look: (sent) => findSpotOrder(saleOrder, sent),
      });
      return {};
    },
    onOutcome,
  });
};

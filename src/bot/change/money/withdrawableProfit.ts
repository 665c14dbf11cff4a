import { map } from 'rxjs';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { botUrl } from '@/bot/kinds/botPaths';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV3 } from '@/bot/read/newerGrids';
import { type Check, OutdatedError } from '@/change/checks';
import { requireList, toDecimalText, toEnumValue, toOptionalText } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { sendQuery } from '@/network/request/requests';
import { getAllReleaseProfit, type WithdrawableProfit } from './fundRequests';

// Users can withdraw the profit of a running spot grid, but not the funds for its buy orders. The maximum is the lower one of two
// amounts: `calculateWithdrawableProfit` from the current orders, and the server's limit in `withdrawableProfits`. Users who copy a
// bot can't see its orders if its leader hides the price range. Then only the server's limit applies.

/** Minimum amount of a withdrawal. */
export const MIN_PROFIT_WITHDRAWN_VALUE = '0.000001';

/** Rounds a profit to the displayed precision, which is the amount of the request. */
export const withdrawalAmount = (profit: Numeric): string =>
  new SafeDecimal(profit).toDecimalPlaces(8, SafeDecimal.ROUND_DOWN).toFixed();

export interface GridWithProfit {
  /** Balance in the quote coin, including the profit that was already withdrawn. */
  latestQuoteAmount: Numeric;
  /** Amount needed for buy orders. Only the oldest grids have it. */
  quoteNeed?: Numeric;
  /** Reserves for fees, in the quote and base coin. */
  quoteFeeReserve?: Numeric;
  baseFeeReserve?: Numeric;
  /** Upper price of the range. */
  high: Numeric;
  profitWithdrawn: Numeric;
}

/** Values for calculating the withdrawable profit. Undefined for bots other than spot grids. */
export const gridWithProfitOf = (order: ExchangeOrder): GridWithProfit | undefined => {
  const grid = gridSinceV3(order);
  if (!grid) return undefined;
  const data = botData(order);
  return {
    ...grid,
    quoteFeeReserve: toOptionalText(data.quote_fee_reserve),
    baseFeeReserve: toOptionalText(data.base_fee_reserve),
  };
};

/** The coins reserved for fees may have to be bought above the range. */
const feeMargin = 1.2;

/**
 * Withdrawable profit in the quote coin. Undefined while `buyValue`, the value of the open buy orders, is unknown, as it would
 * count as profit.
 */
export const calculateWithdrawableProfit = (
  orderType: string,
  grid: GridWithProfit,
  buyValue: Numeric | undefined,
): string | undefined => {
  // The oldest grids record the funds that their buy orders need.
  const needed = kindOf(orderType)?.hasRequiredFunds ? grid.quoteNeed : buyValue;
  if (needed === undefined) return undefined;
  const profit = new SafeDecimal(grid.latestQuoteAmount)
    .minus(needed)
    .minus(grid.quoteFeeReserve ?? 0)
    .minus(new SafeDecimal(grid.baseFeeReserve ?? 0).times(grid.high).times(feeMargin))
    .minus(grid.profitWithdrawn)
    .toDecimalPlaces(8, SafeDecimal.ROUND_DOWN);
  if (profit.isNaN()) return undefined;
  return profit.greaterThan(MIN_PROFIT_WITHDRAWN_VALUE) ? profit.toFixed() : '0';
};

/** Total value of a bot's open buy orders. Fails on a response without a list, which would look like no orders. */
export const waitingPurchases = ({
  id,
  orderType,
}: Pick<ExchangeOrder, 'id' | 'orderType'>): ServerQuery<string> => ({
  key: [...recordsKeyOf(id), 'waitingPurchases'],
  queryFn: () =>
    sendQuery(botUrl('ordersAndTrades', orderType, `${id}/open_exchange_orders/`)).pipe(
      map((orders) => {
        const purchaseValue = requireList(orders)
          // Orders of an unknown side may need funds, too.
          .filter(({ side }) => toEnumValue(['buy', 'sell'], side) !== 'sell')
          .reduce(
            (sum, { price, amount }) =>
              new SafeDecimal(toDecimalText(price)).times(toDecimalText(amount)).plus(sum),
            new SafeDecimal(0),
          );
        return purchaseValue.toFixed();
      }),
    ),
});

/** Removes bots with less than the minimum: such a remainder stays after each withdrawal. */
export const aboveMinimumProfit = (profits: readonly WithdrawableProfit[]): WithdrawableProfit[] =>
  profits.filter(({ maxAmount }) => new SafeDecimal(maxAmount).greaterThan(MIN_PROFIT_WITHDRAWN_VALUE));

/** Bots with withdrawable profit, as calculated by the server. */
export const withdrawableProfits: ServerQuery<WithdrawableProfit[]> = {
  key: ['botRecords', 'releasable'],
  queryFn: () => getAllReleaseProfit().pipe(map(aboveMinimumProfit)),
};

/** Fails if less profit is left than will be requested: another device can have taken it out. */
export const checkProfitLeft =
  (id: string, amount: Numeric): Check =>
  async () => {
    const profits = await queries.fetch({ ...withdrawableProfits, staleTime: 0 });
    const remainingProfit = profits.find(({ orderId }) => orderId === id)?.maxAmount ?? '0';
    if (new SafeDecimal(amount).greaterThan(remainingProfit)) throw new OutdatedError();
  };

/** A paused grid has no orders, so its profit can't be distinguished from the funds for buy orders. */
export const canWithdrawProfit = ({
  innerStatus,
  isRunning,
}: Pick<ExchangeOrder, 'innerStatus' | 'isRunning'>) => isRunning && innerStatus !== OrderInnerStatus.paused;

// Simulates transfers into and out of a hedge grid.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import type { Positions } from '../../futures/positions';
import { formatMoney, minOf, type Money, parseMoney, sumOf, zeroIfNegative } from '../../money';
import { moveMoney, readTransfer } from '../positionTransfers';
import { aboveMaximumError } from '../shares';
import type { HedgeLegs } from './hedgeLegs';
import { liquidationPricesOf } from './liquidationPrices';

/** Liquidation prices of both grids together: the long one's is below the price, the short one's above it. */
export const hedgeLiquidationPrices = (desk: TradingDesk, legs: HedgeLegs, addedMoney = 0n) => {
  const { up, down } = liquidationPricesOf({
    pair: desk.pair,
    price: desk.price(),
    money: desk.botBalance(desk.pair.quote) + addedMoney,
    grids: legs.running().map((leg) => leg.currentGrid()),
  });
  return { long: formatMoney(down), short: formatMoney(up) };
};

/** Extra margin and profit of a hedge, which users can move. The investment stays in its grids. */
export const createHedgeTransfers = (
  positions: Positions,
  desk: TradingDesk,
  legs: HedgeLegs,
  startMargin: Money,
) => {
  const { quote } = desk.pair;
  let extraMargin = startMargin;
  /** The part of the extra margin that the positions don't need, so that it can be withdrawn. */
  const availableMargin = () => {
    const neededMargin = sumOf(legs.running(), ({ book }) => book.needed());
    return minOf(extraMargin, zeroIfNegative(desk.botBalance(quote) - neededMargin));
  };
  /** Profit that can be withdrawn now. */
  const extractable = () => sumOf(legs.running(), (leg) => leg.extractable());

  const takeProfit = (amount: Money) => {
    if (amount <= 0n || amount > extractable()) throw aboveMaximumError(extractable());
    const transferResult = moveMoney(positions, desk, 'profit', -amount);
    let remaining = amount;
    for (const leg of legs.running()) {
      const legProfit = minOf(remaining, leg.extractable());
      // Only updates the grid's own accounts: the money has already been moved.
      leg.apply({ profit: legProfit });
      remaining -= legProfit;
    }
    return transferResult;
  };

  /** `maxAmount`: the maximum withdrawal, also when adding money. */
  const previewTransfer = (isPossible: boolean, maxAmount: Money, addedMoney: Money) => {
    const { long, short } = hedgeLiquidationPrices(desk, legs, addedMoney);
    return {
      check_result: isPossible,
      reason: isPossible ? undefined : 'MARGIN_NOT_ENOUGH',
      max_amount: formatMoney(maxAmount),
      long_estimate_liquidation_price_after: long,
      short_estimate_liquidation_price_after: short,
    };
  };

  return {
    extraMargin: () => extraMargin,
    availableMargin,
    extractable,
    takeAllProfit: () => takeProfit(extractable()),
    transfer: (body: JsonObject) => {
      // Withdrawals have a negative amount.
      const { type, amount } = readTransfer(body);
      if (type === 'profit') return takeProfit(-amount);
      if (type !== 'margin') throw new RejectedRequestError(-1, `a hedge takes no ${type}`);
      if (-amount > availableMargin()) throw aboveMaximumError(availableMargin());
      const transferResult = moveMoney(positions, desk, type, amount);
      extraMargin += amount;
      return transferResult;
    },
    // Some requests have the direction in `type`.
    checkMargin: ({ type, direction = type, extra_margin }: JsonObject) => {
      const amount = parseMoney(extra_margin) ?? 0n;
      const isOut = direction === 'out';
      const isPossible = amount <= (isOut ? availableMargin() : desk.userAvailable(quote));
      return previewTransfer(isPossible, availableMargin(), isOut ? -amount : amount);
    },
    checkProfit: ({ profit }: JsonObject) => {
      const amount = parseMoney(profit) ?? 0n;
      return previewTransfer(amount <= extractable(), extractable(), -amount);
    },
  };
};

// Simulates how users change the investment and settings of running spot grids.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { Bot } from '../../bots/bot';
import type { TradingDesk } from '../../bots/tradingDesk';
import { type Money, parseMoney, zeroIfNegative } from '../../money';
import { aboveMaximumError, belowMinimumError, minOrderSize } from '../shares';
import type { createGridChanges } from './gridChanges';
import type { GridProfit } from './gridProfit';
import type { GridTrading } from './gridTrading';
import type { Ladders } from './ladders';

interface Options {
  laddersOf: (settings: JsonObject) => Ladders;
  trading: GridTrading;
  profit: GridProfit;
  changes: ReturnType<typeof createGridChanges>;
  /** Called after each change of an open grid, as the stops depend on the investment. */
  watchStops: () => void;
}

export const createGridInvestment = (
  desk: TradingDesk,
  settings: JsonObject,
  { laddersOf, trading, profit, changes, watchStops }: Options,
) => {
  /** Investment since the start, minus withdrawals. */
  let addedLater = 0n;

  const minInvestmentWith = (gridSettings: JsonObject) =>
    laddersOf(gridSettings).minInvestment(desk.price(), minOrderSize(desk.core, desk.pair.quote));

  /**
   * Changes settings and investment together. Rejects both if the result is invalid. `addedInvestment` is negative for
   * withdrawals.
   */
  const adjust = (changedSettings: JsonObject, addedInvestment: Money) => {
    const hasNewSettings = Object.keys(changedSettings).length > 0;
    const minimum = minInvestmentWith({ ...settings, ...changedSettings });
    const newInvestment = desk.totalValue() - profit.available() + addedInvestment;
    if (newInvestment < minimum) throw belowMinimumError(minimum);
    // An investment alone is distributed over all lines, so it must be large enough for an order at each.
    if (addedInvestment > 0n && !hasNewSettings && addedInvestment < minimum)
      throw belowMinimumError(minimum);

    const deposit = addedInvestment > 0n ? desk.transfer('investment', 'in', addedInvestment) : undefined;
    const amountToWithdraw = zeroIfNegative(-addedInvestment);
    addedLater += addedInvestment;
    const balancesBefore = changes.holdings();
    Object.assign(settings, changedSettings);
    if (trading.isActive()) trading.placeGrid(amountToWithdraw);
    if (trading.hasOpened()) watchStops();
    // Withdrawals are also recorded as "addPosition", with a negative amount.
    changes.note(hasNewSettings ? 'adjustParams' : 'addPosition', addedInvestment, balancesBefore);
    return amountToWithdraw ? desk.transfer('investment', 'out', amountToWithdraw) : deposit;
  };

  const withdrawProfit = (amount: Money) => {
    const maximum = trading.withdrawableProfit();
    if (amount <= 0n || amount > maximum) throw aboveMaximumError(maximum);
    profit.withdraw(amount);
    return desk.transfer('profit', 'out', amount);
  };
  const withdrawInvestment = (amount: Money) => {
    // An active grid can sell coins for a withdrawal, down to its minimum. Otherwise, only the quote coin is available.
    const withdrawable = trading.isActive()
      ? desk.totalValue() - minInvestmentWith(settings)
      : desk.botBalance(desk.pair.quote);
    const maximum = zeroIfNegative(withdrawable - profit.available());
    if (amount > maximum) throw aboveMaximumError(maximum);
    return adjust({}, -amount);
  };

  const actions = {
    transfer: ({ type, direction, amount: amountText }) => {
      const amount = parseMoney(amountText) ?? 0n;
      if (amount <= 0n) throw new RejectedRequestError(-30002, 'invalid amount');
      if (type === 'profit' && direction === 'out') return withdrawProfit(amount);
      if (type !== 'investment') throw new RejectedRequestError(-1, `a grid takes no ${String(type)}`);
      return direction === 'in' ? adjust({}, amount) : withdrawInvestment(amount);
    },
    take_profit: () => withdrawProfit(trading.withdrawableProfit()),
    adjust_params: ({ top, bottom, row, grid_type, quote_invest }) => {
      const changedSettings = Object.entries({ top, bottom, row, grid_type }).filter(
        ([name, value]) => value && String(value) !== String(settings[name]),
      );
      adjust(Object.fromEntries(changedSettings), parseMoney(quote_invest) ?? 0n);
    },
  } satisfies Bot['actions'];
  return { addedLater: () => addedLater, actions };
};

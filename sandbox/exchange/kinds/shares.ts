// Contains investment rules that simulated bots share.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { JsonObject } from '../../market/wire';
import type { TradingDesk } from '../bots/tradingDesk';
import { type ExchangeCore, usdPriceOf } from '../core';
import { absolute, divide, formatMoney, type Money, money, multiply, parseMoney } from '../money';

/** Parses a ratio without its sign, as some requests write losses as negative ratios. A missing value is 0. */
export const parseRatio = (value: unknown): Money => absolute(parseMoney(value) ?? 0n);

/** The smallest order in a coin, which is worth 1 dollar. */
export const minOrderSize = (core: Pick<ExchangeCore, 'market' | 'priceOf'>, coin: string): Money =>
  divide(money(1), usdPriceOf(core, coin));

/** Investment of a bot with several coins. The field name depends on the bot type. */
export const investmentOf = ({ total_invest, investment = total_invest }: JsonObject): Money =>
  parseMoney(investment) ?? 0n;

/**
 * Ends a bot when its profit or loss reaches a ratio of the current investment. Requests contain `lossRatio` as a negative
 * number: -0.2 is a loss of 20%. Returns the function to cancel this.
 */
export const watchProfitStops = (
  desk: TradingDesk,
  profitRatio: unknown,
  lossRatio: unknown,
): (() => void) => {
  // Total value at which the ratio is reached. Profit that was paid out counts, too, but is no longer part of the total value.
  const levelAt = (ratio: Money) => () =>
    desk.invested() + multiply(desk.invested(), ratio) - desk.paidOutProfit();
  const end = (reason: string) => () => desk.end(reason, { close_sell_model: 'TO_QUOTE' });
  const [profitLimit, lossLimit] = [parseRatio(profitRatio), parseMoney(lossRatio)];
  const stops = [
    ...(profitLimit ? [desk.whenTotalValue('above', levelAt(profitLimit), end('profit_stop'))] : []),
    ...(lossLimit ? [desk.whenTotalValue('below', levelAt(lossLimit), end('loss_stop'))] : []),
  ];
  return () => {
    for (const stop of stops) stop();
  };
};

export const belowMinimumError = (minimum: Money) =>
  new RejectedRequestError(-3002, `at least ${formatMoney(minimum)}`, {
    min_investment: formatMoney(minimum),
  });

/** Error for amounts above a maximum. */
export const aboveMaximumError = (maximum: Money) =>
  new RejectedRequestError(-30004, `at most ${formatMoney(maximum)}`, {
    max_amount: formatMoney(maximum),
  });

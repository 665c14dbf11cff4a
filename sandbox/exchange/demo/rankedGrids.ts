// Creates the simulated grids in the ranking.

import { day } from '../../core/spans';
import type { Pair } from '../../market/pairs';
import type { Holdings } from '../bots/holdings';
import { type ExchangeCore, requirePair } from '../core';
import { houseAccount } from '../ledger';
import { money } from '../money';

const coins = ['BTC', 'ETH', 'SOL', 'XRP'];
const maxLeverage = 20;

/**
 * Approximate profit of a grid relative to the price change, before fees. 1 would be the profit of an unchanged position, but
 * grids trade while the price moves.
 */
const profitPerPriceChange = { long: 0.8, short: 1.04 };
/** Fees for opening the position, relative to its size. */
const openingFees = 0.0008;

/**
 * Users in the ranking, with the approximate profit of their grids relative to the investment. Add new ones at the end: their ids
 * depend on the order, and community posts refer to them.
 */
export const botsInRanking = [
  { nickname: 'Nora Quick', bot: 'Morning run', days: 1.5, gain: 0.075 },
  { nickname: 'Ravi Stone', bot: 'Slow river', days: 6, gain: 0.15 },
  { nickname: 'Bea North', bot: 'Night shift', days: 0.7, gain: 0.03 },
  { nickname: 'Ken Tall', bot: 'High wire', days: 5, gain: 0.6 },
  { nickname: 'Ada Vale', bot: 'Long breath', days: 21, gain: 0.9 },
  { nickname: 'Tom Field', bot: 'Back garden', days: 17, isSpot: true },
];
type Grid = (typeof botsInRanking)[number];
/** User id of a ranked user. Also the id of their shared grid. */
export const rankedId = (i: number) => `ranked${i + 1}`;

/**
 * Chooses the pair and leverage that come closest to the grid's `gain`. Spot grids have no `gain`. The default of 1 is a profit of
 * 100%, which no pair reaches, so that the pair with the highest profit is chosen.
 */
const choosePair = (
  { market }: ExchangeCore,
  { gain = 1, isSpot = false }: Grid,
  pairs: Pair[],
  start: number,
  end: number,
) => {
  const candidates = pairs.map((pair) => {
    const price = market.price(pair, start);
    const move = market.price(pair, end) / price - 1;
    const expectedProfit =
      (move > 0 || isSpot ? move * profitPerPriceChange.long : -move * profitPerPriceChange.short) -
      openingFees;
    const leverage = isSpot ? 1 : Math.min(maxLeverage, Math.max(1, Math.round(gain / expectedProfit)));
    return { pair, price, move, leverage, deviation: Math.abs(gain - expectedProfit * leverage) };
  });
  return candidates.toSorted((a, b) => a.deviation - b.deviation)[0];
};

/** Runs the ranked users' grids until `end`. They trade in the direction in which the market has moved since their start. */
export const playRankedGrids = (core: ExchangeCore, holdings: Holdings, end: number) => {
  const { events, ledger } = core;
  for (const [i, grid] of botsInRanking.entries()) {
    const { nickname, bot, days, isSpot } = grid;
    const start = end - days * day;
    const pairs = coins.map((coin) => requirePair(core, isSpot ? coin : `${coin}.PERP`, 'USDT'));
    const choice = choosePair(core, grid, pairs, start, end);
    if (!choice) continue;
    const { pair, price, move, leverage } = choice;
    // Limits of the grid's range relative to the start price. The range is wider in the direction of the price change.
    const [topFactor, bottomFactor] = isSpot || move > 0 ? [1.6, 0.9] : [1.1, 0.4];
    const terms = isSpot
      ? { earn_coin: pair.quote, quote_total_investment: '2000' }
      : { trend: move > 0 ? 'long' : 'short', leverage: String(leverage), quote_investment: '2000' };
    events.at(start, () => {
      const userId = rankedId(i);
      ledger.move(houseAccount, `${userId}/spot`, 'USDT', money(5000), 'deposit');
      const holding = holdings.create(userId, isSpot ? 'grid_v5' : 'future_grid_v4', {
        base: pair.base,
        quote: pair.quote,
        bot_name: bot,
        top: (price * topFactor).toFixed(pair.decimals),
        bottom: (price * bottomFactor).toFixed(pair.decimals),
        // Few grid lines, so that the profit of short runs depends on the price change only.
        row: 12,
        grid_type: 'geometric',
        ...terms,
      });
      const settings = { nickname, share_ratio: '0', fee_rate: '0' };
      holding.share = { id: userId, settings, isListed: true };
    });
  }
};

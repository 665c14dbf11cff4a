import { defer } from 'rxjs';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { queryFeeRate } from '@/bot/grid/feeRate';
import { gridMinAddPosition } from '@/bot/grid/gridQueries';
import { rangeFormOf, runningGridOf } from '@/bot/grid/runningGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridCoinOf } from '@/bot/read/gridOf';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import type { TransferableFunds } from './TransferableFunds';

/** Minimum amount that can be added to a spot grid. Undefined if unknown. */
const fetchMinAddition = async (bot: ExchangeOrder) => {
  const grid = runningGridOf(bot);
  const symbol = SymbolDataProvider.getSymbol(bot.base, bot.quote);
  // The leader of a copied grid can hide its range.
  if (!grid || !symbol || Number.isNaN(Number(grid.low))) return undefined;
  const fee = await queries.fetch(queryFeeRate(bot));
  const range = {
    top: numberFieldValue(grid.high),
    bottom: numberFieldValue(grid.low),
    row: numberFieldValue(grid.number),
  };
  const form = rangeFormOf(bot, grid, symbol, range, requireLatestPrice(bot), fee);
  // The record has other names for the stops.
  const { stop: stopLoss, trailing: takeProfit } = grid;
  // The server also requires the initial amounts and the stops of the running grid.
  const initialTerms = {
    base_total_investment: numberFieldValue(grid.initBaseAmount),
    quote_total_investment: numberFieldValue(grid.initQuoteAmount),
    loss_stop: numberFieldValue(stopLoss),
    profit_stop: numberFieldValue(takeProfit),
    condition: numberFieldValue(grid.condition),
    condition_direction: grid.conditionDirection ?? '',
  };
  return queries.fetch(gridMinAddPosition(bot.id, form, initialTerms, fee));
};

/** Funds that users can add to a running spot grid. They can't be withdrawn. */
export const gridFunds = (bot: ExchangeOrder): TransferableFunds => {
  const grid = runningGridOf(bot);
  return {
    type: 'investment',
    // Older grids can count their investment in the base coin.
    invested: grid && gridCoinOf(bot, grid) === bot.quote ? grid.totalCost : undefined,
    requestMin: () => defer(() => fetchMinAddition(bot)),
    // The sheet opens for additions, and can't be switched to withdrawals.
    hasFixedDirection: true,
  };
};

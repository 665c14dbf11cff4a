import { getNoTrendPerGridVolume, type NeutralGrid } from '@/bot/futuresGrid/neutralGridProfit';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toNumberOrZero } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';
import { futuresGridFields, type FuturesGridSettings, modeOf } from './futuresGridRequest';

/** Data to calculate the profit of a new neutral grid. `latest`: price of the traded pair. `fee`: fee rate as a fraction. */
export const newNeutralGrid = (
  grid: FuturesGridSettings,
  symbol: ExchangeSymbol,
  latest: Numeric | undefined,
  fee: Numeric,
): NeutralGrid => {
  const fields = futuresGridFields(grid, symbol, latest);
  const { top, bottom, row, grid_type, leverage, quote_investment: invest } = fields;
  const range = { top, bottom, count: row, gridType: grid_type };
  // `condition` is the trigger price, at which the grid starts.
  const price = toNumberOrZero(fields.condition || latest);
  const perGridVol = getNoTrendPerGridVolume(range, { invest, leverage, price, fee });
  // `trx` is the number of trades: the grid is new.
  return { ...range, mode: modeOf(symbol), price, perGridVol, invest, fee, profit: 0, trx: 0 };
};

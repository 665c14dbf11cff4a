import { $st } from '@/base/texts/translate';
import { gridV4FuturesMinCount, GridV4FuturesMaxGrids } from '@/bot/futuresGrid/terms';
import { checkPriceErrorV2 } from '@/bot/grid/priceRangeChecks';
import { GridTradingCalcProfitPerGrid } from '@/bot/grid/profitPerGrid';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { investProblem } from '@/bot/screens/create/components/investProblem';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  extraMarginOf,
  type FuturesGridSettings,
  type GridShape,
  modeOf,
  realPrice,
  shapeFields,
} from './futuresGridRequest';

interface RangeContext {
  symbol: ExchangeSymbol;
  /** Current price of the traded pair. */
  price?: Numeric;
  /** Trading fee as a fraction. Empty while loading. */
  fee?: Numeric;
  /** After submitting the form, the fee is required. */
  isSubmitted?: boolean;
}

/** Returns an error text for the range of a futures grid, or undefined if it is valid. */
export const shapeProblem = (
  shape: GridShape & { trigger?: string },
  { symbol, price, fee = '', isSubmitted }: RangeContext,
): string | undefined => {
  const { bottom: bottomDisplay, top: topDisplay } = shape.range;
  if (!isPositive(bottomDisplay) || !isPositive(topDisplay)) return $st('grid_error_range');
  // The range as traded: coin-margined pairs are traded at 1 ÷ the displayed price.
  const { top, bottom, row, grid_type, trend } = shapeFields(shape, symbol);
  const range = { top, bottom, topDisplay, trend, mode: modeOf(symbol), symbolInfo: symbol };
  const trigger = realPrice(shape.trigger, symbol);
  const error = checkPriceErrorV2({ ...range, curPrice: trigger || price });
  if (error) {
    // If the range is valid without a trigger price, the trigger price is wrong.
    const isRangeValid = checkPriceErrorV2({ ...range, curPrice: '' }) === undefined;
    return isPositive(trigger) && isRangeValid ? $st('grid_error_triggle_price_not_in_range') : error;
  }
  if (!Number.isInteger(row) || row < gridV4FuturesMinCount || row > GridV4FuturesMaxGrids)
    return $st('grid_count_range_wrong', {
      min: String(gridV4FuturesMinCount),
      max: String(GridV4FuturesMaxGrids),
    });
  // The fee reduces the profit per grid. The first result is that of the least profitable grid.
  if (fee === '') return isSubmitted ? $st('grid_error_no_fee') : undefined;
  const [lowestProfit] = GridTradingCalcProfitPerGrid({ top, bottom, count: row, gridType: grid_type }, fee);
  return lowestProfit?.isNegative() ? $st('grid_error_profit_per_grid_is_zero') : undefined;
};

interface InvestmentContext {
  symbol: ExchangeSymbol;
  available?: string;
  /** Empty while loading. */
  minInvestment: string;
  maxInvestment: string;
  /** After submitting the form, an empty field is an error. */
  isSubmitted?: boolean;
}

/** Returns an error text for the investment of a futures grid, or undefined if it is valid. */
export const moneyProblem = (
  grid: Pick<FuturesGridSettings, 'tab' | 'invest' | 'extraMargin'>,
  { symbol, available, minInvestment, maxInvestment, isSubmitted }: InvestmentContext,
): string | undefined => {
  // The margin is paid from the same balance.
  const remainingBalance =
    available && new SafeDecimal(available).minus(new SafeDecimal(extraMarginOf(grid))).toFixed();
  return investProblem(grid.invest, {
    available: remainingBalance,
    min: minInvestment,
    max: maxInvestment,
    coin: symbol.quoteDisplay,
    precision: investmentDecimals(symbol),
    isSubmitted,
  });
};

import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { gridV4FuturesMinCount, GridV4FuturesMaxGrids } from '@/bot/futuresGrid/terms';
import { checkPriceErrorV2 } from '@/bot/grid/priceChecks';
import { GridTradingCalcProfitPerGrid } from '@/bot/grid/profitPerGrid';
import { isPositive } from '@/bot/isPositive';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { investProblem } from '@/bot/screens/create/pieces/investProblem';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type ChosenFuturesGrid,
  extraMarginOf,
  type GridShape,
  modeOf,
  realPrice,
  shapeFields,
} from './futuresGridRequest';

interface Start {
  symbol: ExchangeSymbol;
  /** Of the traded pair, as it is now. */
  price?: Numeric;
  /** Empty while it isn't known. */
  fee?: Numeric;
  /** The grid is about to start: then the fee must be known. */
  isPressed?: boolean;
}

/** What is wrong with where a futures grid trades; nothing where all is well. */
export const shapeProblem = (
  shape: GridShape & { trigger?: string },
  { symbol, price, fee = '', isPressed }: Start,
): string | undefined => {
  const { bottom: bottomDisplay, top: topDisplay } = shape.range;
  if (!isPositive(bottomDisplay) || !isPositive(topDisplay)) return $st('grid_error_range');
  const { top, bottom, row, grid_type, trend } = shapeFields(shape, symbol);
  const range = { top, bottom, topDisplay, bottomDisplay, trend, mode: modeOf(symbol), symbolInfo: symbol };
  const trigger = realPrice(shape.trigger, symbol);
  const wrong = checkPriceErrorV2({ ...range, curPrice: trigger || price });
  // The range itself is right where it would be for any price.
  const isTriggerWrong = isPositive(trigger) && checkPriceErrorV2({ ...range, curPrice: '' }) === undefined;
  if (wrong) return isTriggerWrong ? $st('grid_error_triggle_price_not_in_range') : wrong;
  if (!Number.isInteger(row) || row < gridV4FuturesMinCount || row > GridV4FuturesMaxGrids)
    return $st('grid_count_range_wrong', {
      min: String(gridV4FuturesMinCount),
      max: String(GridV4FuturesMaxGrids),
    });
  // Without it, nobody knows whether the grid can earn anything.
  if (fee === '') return isPressed ? $st('grid_error_no_fee') : undefined;
  const [least] = GridTradingCalcProfitPerGrid({ top, bottom, count: row, gridType: grid_type }, fee);
  return least?.isNegative() ? $st('grid_error_profit_per_grid_is_zero') : undefined;
};

interface Money {
  symbol: ExchangeSymbol;
  available?: string;
  /** Empty while they aren't known. */
  least: string;
  most: string;
  isPressed?: boolean;
}

/** What is wrong with the money of a futures grid. */
export const moneyProblem = (
  grid: Pick<ChosenFuturesGrid, 'tab' | 'invest' | 'extraMargin'>,
  { symbol, available, least, most, isPressed }: Money,
): string | undefined => {
  const { invest } = grid;
  const [precision, coin] = [moneyDecimals(symbol), symbol.quoteDisplay];
  // The margin comes out of the same balance.
  const left = available && new SafeDecimal(available).minus(new SafeDecimal(extraMarginOf(grid))).toFixed();
  const wrong = investProblem(invest, { available: left, least, coin, precision, isPressed });
  if (wrong || !isPositive(most) || !new SafeDecimal(invest).greaterThan(most)) return wrong;
  const amount = $num(most, { precision, coin, rounding: 'floor' });
  return $st('futures_grid_too_much', { amount });
};

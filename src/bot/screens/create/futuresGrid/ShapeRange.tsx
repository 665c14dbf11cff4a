import { FormRange } from '@/bot/screens/create/components/FormRange';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type GridShape, modeOf } from './futuresGridRequest';

interface Props {
  symbol: ExchangeSymbol;
  displayedPair: ExchangeSymbol;
  shape: Pick<GridShape, 'range' | 'gridType'>;
  /** Input fields already show the limits, so they aren't repeated as a text below a candlestick chart. */
  isTyped?: boolean;
  /** The grid is fully hedged and never trades, so the chart has no levels. */
  isFullyHedged?: boolean;
}

/** Range chart of a futures grid. */
export const ShapeRange = ({ symbol, displayedPair, shape, isTyped, isFullyHedged = false }: Props) => {
  const { range, gridType } = shape;
  return (
    <FormRange
      {...{ symbol, displayedPair, isTyped }}
      mode={modeOf(symbol)}
      grids={isFullyHedged ? [] : [{ ...range, count: range.row, gridType }]}
    />
  );
};

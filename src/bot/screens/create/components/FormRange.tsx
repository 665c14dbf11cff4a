import { createContext, use } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import { RangeChart } from '@/bot/screens/components/RangeChart';
import type { RangeChartGrid } from '@/bot/screens/components/rangeScale';
import { rangeText } from '@/bot/screens/components/rangeText';
import { ParamsList } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';

/** The page shows the candlestick chart of the pair, so that forms omit their own. */
export const HasChartContext = createContext(false);

interface Props {
  /** The traded pair, and the displayed one if it differs. */
  symbol: ExchangeSymbol;
  displayedPair?: ExchangeSymbol;
  mode?: GridFuturesMode;
  /** Price ranges, in displayed prices. The chart shows all of them, but the text only the first. */
  grids: readonly RangeChartGrid[];
  /** Length of the price history. */
  days?: number;
  /** The limits are visible in input fields, so they aren't repeated as a text. */
  isTyped?: boolean;
}

/** Range chart of a new grid, or a text if the page shows a candlestick chart. */
export const FormRange = ({
  symbol,
  displayedPair = symbol,
  mode,
  days = 7,
  isTyped = false,
  ...props
}: Props) => {
  const st = useStr();
  const num = useNum();
  const { precision, quoteDisplay } = displayedPair;
  const grids = props.grids.filter(({ bottom }) => isPositive(bottom));
  if (!use(HasChartContext))
    return (
      <RangeChart
        range={{ pair: symbol, mode, precision: displayedDecimals(displayedPair), grids }}
        days={days}
      />
    );
  const [grid] = grids;
  if (isTyped || !grid) return null;
  const { bottom, top } = grid;
  return (
    <ParamsList
      data={[
        // Infinity grids have no top.
        top === undefined
          ? { title: st('bot_card_low'), value: num(bottom, { precision, coin: quoteDisplay }) }
          : { title: st('bot_grid_confirm_range'), value: rangeText(num, displayedPair, bottom, top) },
      ]}
    />
  );
};

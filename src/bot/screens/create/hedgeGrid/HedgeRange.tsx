import { useStr } from '@/base/texts/translate';
import { hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { FormRange } from '@/bot/screens/create/components/FormRange';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Hedge, legsOf } from './hedgeRequest';

/** Chart of the price ranges of a hedge, which consists of two grids. Hidden if the page shows a candlestick chart. */
export const HedgeRange = ({ symbol, hedge }: { symbol: ExchangeSymbol; hedge: Hedge }) => {
  const st = useStr();
  return (
    <FormRange
      symbol={symbol}
      grids={legsOf(hedge).map(({ side, leg }) => ({
        ...leg.range,
        name: st(hedgeSideNames[side]),
        count: leg.range.row,
        gridType: leg.gridType,
      }))}
      // The form's fields already contain the ranges, so no text replaces a hidden chart.
      isTyped
    />
  );
};

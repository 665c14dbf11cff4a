import { useStr } from '@/base/texts/translate';
import { hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { FormRange } from '@/bot/screens/create/components/FormRange';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Hedge, legsOf } from './hedgeRequest';

/**
 * Chart of both grids' price ranges. Hidden if the page shows a candlestick chart: the ranges are visible in the form's fields, so
 * `isTyped` omits the text that other forms show instead.
 */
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
      isTyped
    />
  );
};

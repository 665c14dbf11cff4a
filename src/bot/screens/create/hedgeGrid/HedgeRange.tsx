import { useStr } from '@/base/texts/translate';
import { hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { FormRange } from '@/bot/screens/create/components/FormRange';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Hedge, legsOf } from './hedgeRequest';

/**
 * Chart of both grids' price ranges. If the page has a candlestick chart, `FormRange` replaces this one by a text, which `isTyped`
 * omits, as the form's fields already contain the ranges.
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

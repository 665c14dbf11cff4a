import type { ComponentProps } from 'react';
import { useLocale } from '@/base/texts/translate';
import { type Stop, StopField, type StopSide, stopSides } from '@/bot/screens/create/components/StopField';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { latestPrice } from '@/market/ticker/latestPrice';
import { stopLossProblem, type StopSubject, takeProfitProblem } from './stopProblem';

const problems = { takeProfit: takeProfitProblem, stopLoss: stopLossProblem };

type Stops = Record<StopSide, Stop>;

interface Props extends Pick<ComponentProps<typeof StopField>, 'hasDelay' | 'closeModels'> {
  symbol: ExchangeSymbol;
  grid: Omit<StopSubject, 'current'>;
  value: Stops;
  onChange: (part: Partial<Stops>) => void;
}

/** Take-profit and stop-loss prices of a spot grid. */
export const GridStops = ({ symbol, grid, value, onChange, ...fieldOptions }: Props) => {
  // Renders again after a change of language, as the problems are translated outside of views.
  useLocale();
  /** Error of a stop that is already set. The current price is only checked when the user sets it. */
  const problemOfStop = (side: StopSide) => {
    const { level, kind } = value[side];
    // With a `kind`, the level is a profit, not a price.
    return level && !kind ? problems[side](level, grid) : undefined;
  };
  return stopSides.map((side) => (
    <StopField
      key={side}
      {...fieldOptions}
      side={side}
      unit={symbol.quoteDisplay}
      precision={symbol.precision}
      value={value[side]}
      onChange={(stop) => onChange({ [side]: stop })}
      problemOf={(level) => problems[side](level, { ...grid, current: latestPrice(symbol) })}
      problem={problemOfStop(side)}
    />
  ));
};

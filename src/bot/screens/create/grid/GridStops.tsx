import type { ComponentProps } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useLocale } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { resultRows } from '@/bot/screens/components/stops/resultRows';
import { useTradingFees } from '@/bot/screens/components/useTradingFees';
import { type Stop, StopField, type StopSide, stopSides } from '@/bot/screens/create/components/StopField';
import { ParamsList } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { latestPrice, useLatestPrice } from '@/market/ticker/latestPrice';
import { toNumberOrNaN } from '@/network/answer/fields';
import { stopLossProblem, type StopSubject, takeProfitProblem } from './stopProblem';

const problems = { takeProfit: takeProfitProblem, stopLoss: stopLossProblem };

/** The `level` of each stop is a price. It is empty without a stop, and for a copied one that depends on the profit. */
type Stops = Record<StopSide, Stop>;

interface Props extends Pick<ComponentProps<typeof StopField>, 'hasDelay' | 'closeModels'> {
  symbol: ExchangeSymbol;
  grid: Omit<StopSubject, 'current'>;
  /** Returns the grid as a bot that waits for its start. Undefined if the form is incomplete. */
  bot: () => ExchangeOrder | undefined;
  value: Stops;
  onChange: (part: Partial<Stops>) => void;
}

interface ResultProps extends Pick<Props, 'symbol' | 'grid' | 'bot'> {
  side: StopSide;
  stop: Stop;
}

/** What the grid would have gained or lost at the price of a stop. */
const ResultAtStop = ({ symbol, grid, bot, side, stop }: ResultProps) => {
  const num = useNum();
  const latest = useLatestPrice(symbol);
  const fees = useTradingFees(symbol);
  // Grids with a loan can be liquidated before they reach their stop. `resultRows` then returns the result of the liquidation, so
  // the liquidation price isn't checked here.
  const subject = { ...grid, current: latest, liquidation: undefined };
  // A stop that the price has passed would end the bot immediately, at another price.
  if (problems[side](stop.level, subject) !== undefined) return null;
  const closeMode = Object.values(BotOrderCloseModel).find((model) => model === stop.closeModel);
  const reachedStop = { price: Number(stop.level), latestPrice: toNumberOrNaN(latest), fees, closeMode };
  return <ParamsList data={resultRows(bot(), reachedStop, num)} />;
};

/** Take-profit and stop-loss prices of a spot grid, which can also trade with a loan. */
export const GridStops = ({ symbol, grid, bot, value, onChange, ...fieldOptions }: Props) => {
  // Renders again after a change of language, as the problems are translated outside of views.
  useLocale();
  /** Error of a stop that is already set. The current price is only checked when the user sets it. */
  const problemOfStop = (side: StopSide) => {
    const { level } = value[side];
    return level ? problems[side](level, grid) : undefined;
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
      resultOf={(stop) => <ResultAtStop {...{ symbol, grid, bot, side, stop }} />}
    />
  ));
};

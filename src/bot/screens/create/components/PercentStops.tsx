import { useFeeRate } from '@/bot/grid/feeRate';
import { checkNewStops, feesExceedingStop } from '@/bot/rebalance/stopPercent';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { StopField, type StopSide, stopSides } from './StopField';

type StopPercents = Record<StopSide, string>;

interface Props {
  /** Determines the fee rate, and the coin of the investment. */
  symbol: ExchangeSymbol;
  invest: string;
  value: StopPercents;
  onChange: (changes: Partial<StopPercents>) => void;
  /** Decimals of the percentage. */
  precision?: number;
  /** Leverage of a futures bot. */
  leverage?: number;
}

/** Take-profit and stop-loss as percentages of the investment. */
export const PercentStops = ({ symbol, invest, value, onChange, precision = 2, leverage }: Props) => {
  const fee = useFeeRate(symbol, 'taker');
  return stopSides.map((side) => (
    <StopField
      key={side}
      side={side}
      unit="%"
      precision={precision}
      value={{ level: value[side] }}
      onChange={({ level }) => onChange({ [side]: level })}
      invest={{ amount: invest, coin: symbol.quote }}
      problemOf={(level) => checkNewStops({ [side]: level }) ?? feesExceedingStop(side, level, fee, leverage)}
    />
  ));
};

import type { FuturesPosition } from '@/futures/account/customAsset';
import { useFPBalanceInfo } from '@/futures/account/positionsList';
import { updateFutureLeverageV2 } from '@/futures/account/symbolSettings';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useLeverageConfigRow } from './leverageTiers';

interface Wanted {
  symbolInfo: { symbol: string; base: string; quote: string };
  /** The leverage that the user is about to choose. */
  destLeverage: number;
}

/** The money that a lower leverage puts under isolated positions; NaN where that isn't known. */
export const takenByLeverage = (held: readonly FuturesPosition[], leverage: number): SafeDecimal =>
  held
    .filter((position) => position.isolated_mode !== 'CROSS' && !(Number(position.leverage) <= leverage))
    .reduce((sum, { positionValue, isolatedMargin }) => {
      const needed = new SafeDecimal(orNaN(positionValue)).abs().div(leverage);
      return sum.plus(SafeDecimal.max(0, needed.minus(orNaN(isolatedMargin))));
    }, new SafeDecimal(0));

/** What another leverage would mean for a pair, and the way to choose it. */
export const useFutureLeverageInfo = ({ symbolInfo, destLeverage }: Wanted, isActive = true) => {
  const { symbol, base, quote } = symbolInfo;
  const { maxLeverage, realMaxLeverage, curLeverageRow } = useLeverageConfigRow(symbol, destLeverage);
  const { position = [], positionValue } = useFPBalanceInfo(base, quote, isActive);
  const maxNotional = curLeverageRow?.maxNotional;
  return {
    maxLeverage,
    realMaxLeverage,
    /** The largest position at that leverage; nothing until it is known. */
    maxNotional,
    /** What is held is larger already: the exchange would refuse. */
    isTooLarge: maxNotional !== undefined && new SafeDecimal(positionValue).greaterThan(maxNotional),
    takes: takenByLeverage(position, destLeverage),
    changeLeverage: (leverage: number) => updateFutureLeverageV2({ symbol, leverage }),
  };
};

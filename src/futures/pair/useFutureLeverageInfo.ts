import { useFPBalanceInfo } from '@/futures/account/positionsList';
import { updateFutureLeverageV2 } from '@/futures/account/symbolSettings';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useLeverageConfigRow } from './leverageTiers';

interface Wanted {
  symbolInfo: { symbol: string; base: string; quote: string };
  /** The leverage that the user is about to choose. */
  destLeverage: number;
}

/** What another leverage would mean for a pair, and the way to choose it. */
export const useFutureLeverageInfo = ({ symbolInfo, destLeverage }: Wanted, isActive = true) => {
  const { symbol, base, quote } = symbolInfo;
  const { maxLeverage, realMaxLeverage, curLeverageRow } = useLeverageConfigRow(symbol, destLeverage);
  const { positionValue } = useFPBalanceInfo(base, quote, isActive);
  const maxNotional = curLeverageRow?.maxNotional;
  return {
    maxLeverage,
    realMaxLeverage,
    /** The largest position at that leverage; nothing until it is known. */
    maxNotional,
    /** What is held is larger already: the exchange would refuse. */
    isTooLarge: maxNotional !== undefined && new SafeDecimal(positionValue).greaterThan(maxNotional),
    changeLeverage: (leverage: number) => updateFutureLeverageV2({ symbol, leverage }),
  };
};

import { setLocalDefaultLeverage, useInvestInfo, useLeverage } from './openingChoices';
import { useRecommendSlippage } from './useRecommendSlippage';
import { useTPSLOnOpen } from './useTPSLOnOpen';

/** The one-click futures form. */
export const SimpleFuturesProcessor = {
  useLeverage,
  setLocalDefaultLeverage,
  useInvestInfo,
  useTPSLOnOpen,
  useRecommendSlippage,
};

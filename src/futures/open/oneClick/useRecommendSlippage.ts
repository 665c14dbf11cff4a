import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { isPerpetual, useSlippageRecommendation } from '@/order/submit/slippageRecommendation';

interface SlippageQuery {
  base: string;
  quote: string;
  trend: 'long' | 'short';
}

/** Slippage that the exchange recommends for a one-click position. `slippageData.slippage` is a fraction. */
export const useRecommendSlippage = ({ base, quote, trend }: SlippageQuery, enabled = true) =>
  useSlippageRecommendation({
    // The key lacks `trend`, as each response has the slippage for both directions.
    key: ['recommendSlippage', base, quote],
    queryFn: () => OneClickAPI.getRecommendSlippage({ base, quote, trend }),
    enabled: enabled && base !== '' && quote !== '' && isPerpetual(base, quote),
    choose: (recommendation) =>
      trend === 'long' ? recommendation.long_slippage : recommendation.short_slippage,
  });

import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { isPerpetual, useSlippageAdvice } from '@/order/submit/slippageAdvice';

interface SlippageQuery {
  base: string;
  quote: string;
  trend: 'long' | 'short';
}

/** Slippage that the exchange recommends for a one-click position. `slippageData.slippage` is a fraction. */
export const useRecommendSlippage = ({ base, quote, trend }: SlippageQuery, enabled = true) =>
  useSlippageAdvice({
    // The key lacks `trend`, as each response has the slippage for both directions.
    key: ['recommendSlippage', base, quote],
    queryFn: () => OneClickAPI.getRecommendSlippage({ base, quote, trend }),
    enabled: enabled && base !== '' && quote !== '' && isPerpetual(base, quote),
    choose: (advice) => (trend === 'long' ? advice.long_slippage : advice.short_slippage),
  });

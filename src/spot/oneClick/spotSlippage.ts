import { useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { fallbackSlippage } from '@/market/depth/slippage';
import { isPerpetual, useSlippageRecommendation } from '@/order/submit/slippageRecommendation';
import type { CustomOrderSide } from '@/order/terms';
import { SpotLiteApi } from './SpotLiteApi';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

/** Slippage that the exchange recommends for a spot order. */
export const useRecommendSlippage = (
  { base, quote, side }: Pair & { side: CustomOrderSide },
  enabled = true,
) =>
  useSlippageRecommendation({
    // The key lacks `side`, as each response has the slippage for both sides.
    key: ['spotRecommendSlippage', base, quote],
    queryFn: () => SpotLiteApi.getRecommendSlippage({ base, quote, side }),
    enabled: enabled && base !== '' && quote !== '' && !isPerpetual(base, quote),
    choose: ({ buy_slippage, sell_slippage }) => (side === 'BUY' ? buy_slippage : sell_slippage),
  });

/** Slippage limit of a one-click order, "0.005" for 0.5%: the recommended one (`aiSlippage`), until the user sets another. */
export const useSpotSlippageLogic = (pair: Pair, side: CustomOrderSide, enabled = true) => {
  const { slippageData } = useRecommendSlippage({ ...pair, side }, enabled);
  const [selected, setSelected] = useState<Partial<Record<CustomOrderSide, string>>>({});
  const aiSlippage = slippageData?.slippage;
  // The default limit applies if the recommendation fails to load. "0" is the user's choice of no limit.
  const slippage = selected[side] ?? aiSlippage ?? fallbackSlippage;
  return {
    slippage,
    aiSlippage,
    isAiSlippage: aiSlippage !== undefined && Number(aiSlippage) === Number(slippage),
    setSlippage: (value: string) => setSelected((last) => ({ ...last, [side]: value })),
  };
};

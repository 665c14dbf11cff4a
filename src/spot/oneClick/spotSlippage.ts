import { useState } from 'react';
import { isPerpetual, useSlippageAdvice } from '@/futures/open/slippageAdvice';
import type { CustomOrderSide } from '@/futures/terms/orders';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SpotLiteApi } from './SpotLiteApi';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

export const useRecommendSlippage = (
  { base, quote, side }: Pair & { side: CustomOrderSide },
  enabled = true,
) =>
  useSlippageAdvice({
    key: ['spotRecommendSlippage', base, quote],
    ask: () => SpotLiteApi.getRecommendSlippage({ base, quote, side }),
    enabled: enabled && base !== '' && quote !== '' && !isPerpetual(base, quote),
    choose: ({ buy_slippage, sell_slippage }) => (side === 'BUY' ? buy_slippage : sell_slippage),
  });

/** Holds until the exchange has recommended one: nobody trades without a limit because the line is bad. */
const usualSlippage = '0.005';

/** How much slippage a one-click order may have: what the exchange recommends, until the user says else. */
export const useSpotSlippageLogic = (pair: Pair, side: CustomOrderSide, enabled = true) => {
  const { slippageData } = useRecommendSlippage({ ...pair, side }, enabled);
  const [chosen, setChosen] = useState<Partial<Record<CustomOrderSide, string>>>({});
  const aiSlippage = slippageData?.slippage;
  // "0" is a choice: no protection.
  const slippage = chosen[side] ?? aiSlippage ?? usualSlippage;
  return {
    slippage,
    aiSlippage,
    isAiSlippage: aiSlippage !== undefined && Number(aiSlippage) === Number(slippage),
    setSlippage: (value: string) => setChosen((last) => ({ ...last, [side]: value })),
  };
};

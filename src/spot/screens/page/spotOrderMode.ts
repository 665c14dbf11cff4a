import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { useTagRules } from '@/market/tags/useTagRules';
import { type AppPreferences, SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';

type SpotOrderMode = NonNullable<AppPreferences['spotOrderType']>;

/**
 * Order type of the spot form, stored for all pairs. Orders at the best price are one-click orders, which the exchange fills
 * within a slippage limit. Pairs that are excluded from these use plain market orders.
 */
export const useSpotOrderMode = ({ tags }: Pick<ExchangeSymbol, 'tags'>) => {
  const isOneClickExcluded = MarketMenuNS.getSpotLiteRejectFlag(tags, useTagRules()) === '1';
  const atBestPrice: SpotOrderMode = isOneClickExcluded ? 'MARKET' : 'ONE_CLICK';
  const stored = useAppPreferences('spotOrderType') ?? 'LIMIT';
  // `stop_limit_pro`: a limit order that is placed at a trigger price.
  const modes = ['LIMIT', atBestPrice, 'stop_limit_pro'] as const;
  return {
    modes,
    // Pairs differ in `atBestPrice`: a choice made for the other kind of pair is converted.
    mode: modes.find((mode) => mode === stored) ?? atBestPrice,
    setMode: (mode: SpotOrderMode) => SetAppPreferences('spotOrderType', mode),
  };
};

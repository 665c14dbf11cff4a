import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { useTagRules } from '@/market/tags/useTagRules';
import { type AppPreferences, SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';

type SpotOrderMode = NonNullable<AppPreferences['spotOrderType']>;

/**
 * The order type of the spot form. One that trades at the best price is a one-click order, which the exchange fills within
 * a slippage; pairs that are kept out of that have plain market orders. The choice holds for all pairs.
 */
export const useSpotOrderMode = ({ tags }: Pick<ExchangeSymbol, 'tags'>) => {
  const isKeptOut = MarketMenuNS.getSpotLiteRejectFlag(tags, useTagRules()) === '1';
  const atBestPrice: SpotOrderMode = isKeptOut ? 'MARKET' : 'ONE_CLICK';
  const stored = useAppPreferences('spotOrderType') ?? 'LIMIT';
  const modes = ['LIMIT', atBestPrice, 'stop_limit_pro'] as const;
  return {
    modes,
    mode: modes.find((mode) => mode === stored) ?? atBestPrice,
    setMode: (mode: SpotOrderMode) => SetAppPreferences('spotOrderType', mode),
  };
};

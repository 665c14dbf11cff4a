import { loadTexts } from '@/base/texts/loadTexts';
import { lazyView } from '@/component/loading/lazyView';

/** Notice for forms of other areas if a pair's market is closed, or if the pair can't be traded. */
export const { View: MarketNotice } = lazyView(
  async () => {
    const [{ MarketHoursNotice }] = await Promise.all([
      import('@/market/screens/coin/tradeTime/MarketHoursNotice'),
      loadTexts('market'),
    ]);
    return MarketHoursNotice;
  },
  { name: 'market notice' },
);

import { loadTexts } from '@/base/texts/loadTexts';
import { lazyView } from '@/component/loading/lazyView';

/** Says beside a form of another area when a pair's market is closed, or why the pair can't be traded. */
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

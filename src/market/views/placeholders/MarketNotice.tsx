import { loadTexts } from '@/base/texts/loadTexts';
import { lazyView } from '@/component/loading/lazyView';

/** Notices for pages of other areas if a pair can't be traded now, or will be delisted. */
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

import type { ComponentType } from 'react';
import { loadTexts } from '@/base/texts/loadTexts';
import { GhostRows } from '@/component/list/GhostRows';
import { LoadFailed } from '@/component/view/LoadFailed';
import { lazyView } from '@/component/view/lazyView';

interface HomeUser {
  /** None for guests. */
  userId?: string | undefined;
}

export interface HomeSection {
  key: string;
  /** It lives in its own area, and comes with its own texts. */
  View: ComponentType;
  /** For everybody, when left out. */
  isFor?: (user: HomeUser) => boolean;
  /** What a pull at the page asks anew. */
  refresh?: () => Promise<unknown>;
  /** Kept free until it stands. */
  height: number;
}

const Markets = lazyView(
  async () => {
    const [markets] = await Promise.all([
      import('@/market/screens/home/HomeMarkets'),
      loadTexts('market/screens/home'),
    ]);
    return markets.default;
  },
  { name: 'home', fallback: <GhostRows />, Problem: LoadFailed },
);

/** What the home page shows under its top, in this order. */
export const homeSections: readonly HomeSection[] = [{ key: 'markets', View: Markets.View, height: 350 }];

import type { CustomOrderSide } from '@/order/terms';

/** Tabs of the meme page. The names are used in links. */
export type SnarlowTab = 'MEME_MARKET' | 'MEME_TRADE' | 'MEME_ASSETS';

declare module '@/base/route/params' {
  interface RouteParams {
    SnarlowMainPage:
      | {
          screen?: SnarlowTab;
          /** Coin to trade, such as "DOGE/USDT". */
          symbol?: string;
          side?: CustomOrderSide;
        }
      | undefined;
  }
}

import type { CustomOrderSide } from '@/order/terms';

/** The parts of the meme page, by the names that links know. */
export type SnarlowTab = 'MEME_MARKET' | 'MEME_TRADE' | 'MEME_ASSETS';

declare module '@/base/route/params' {
  interface RouteParams {
    SnarlowMainPage:
      | {
          screen?: SnarlowTab;
          /** The coin to trade: "DOGE/USDT". */
          symbol?: string;
          side?: CustomOrderSide;
        }
      | undefined;
  }
}

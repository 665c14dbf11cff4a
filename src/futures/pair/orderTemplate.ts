import { createContext, useContext } from 'react';
import type { CustomOrderSide, CustomOrderType, FuturesOrderTypeUI } from '@/order/terms';
import type { TriggerPriceType } from '@/order/triggerTerms';

/** What an order form begins with when the page was opened from a shared or copied order. */
export interface OrderTemplate {
  orderType?: FuturesOrderTypeUI | 'grid';
  side?: CustomOrderSide;
  /** Whether take-profit and stop-loss are shown at once. */
  tpsl?: boolean;
  price?: string;
  type?: CustomOrderType;
  trigger_price?: string;
  trigger_price_type?: TriggerPriceType;
  grid_count?: number;
  grid_type?: 'arithmetic' | 'geometric';
  grid_low?: string;
  grid_high?: string;
}

declare module '@/order/tradePage' {
  interface TradePageParams {
    /** What the form of the named pair begins with. */
    futuresDefaultCreateOrderData?: OrderTemplate;
  }
}

export const FuturesDefaultCreateOrderDataContext = createContext<OrderTemplate | null>(null);
export const useFuturesDefaultCreateOrderData = () => useContext(FuturesDefaultCreateOrderDataContext);

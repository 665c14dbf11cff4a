import { createContext, useContext } from 'react';
import type { CustomOrderSide, CustomOrderType, FuturesOrderTypeUI } from '@/order/terms';
import type { TriggerPriceType } from '@/order/triggerTerms';

/** Initial values of an order form that was opened from a shared or copied order. */
export interface OrderTemplate {
  /** Order type as selected in the form. `grid` is a split order: several limit orders within a price range. */
  orderType?: FuturesOrderTypeUI | 'grid';
  side?: CustomOrderSide;
  /** Whether take-profit and stop-loss are expanded. */
  tpsl?: boolean;
  price?: string;
  /** For limit orders, POST selects "post only". For triggers, this is the type of the order that is placed. */
  type?: CustomOrderType;
  trigger_price?: string;
  trigger_price_type?: TriggerPriceType;
  /** Number of orders, distribution of their prices, and price range of a split order. */
  grid_count?: number;
  grid_type?: 'arithmetic' | 'geometric';
  grid_low?: string;
  grid_high?: string;
}

declare module '@/order/tradePage' {
  interface TradePageParams {
    /** Initial values of the pair's order form. */
    futuresDefaultCreateOrderData?: OrderTemplate;
  }
}

export const FuturesDefaultCreateOrderDataContext = createContext<OrderTemplate | null>(null);
export const useFuturesDefaultCreateOrderData = () => useContext(FuturesDefaultCreateOrderDataContext);

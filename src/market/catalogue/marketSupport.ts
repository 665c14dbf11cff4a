import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { EXCHANGE_VIZEDIR2 } from '@/market/quotation/exchanges';

/** Ids of exchanges. Users can only trade on the app's own one at present: functions for the others are in `market/spare`. */
export const ExchangeID = {
  /** The app's own exchange. */
  VIZEDIR2: EXCHANGE_VIZEDIR2,
  /** Old id of the app's own exchange. */
  VELKOR: 'velkor',
  /** Id of the app's own exchange for the perpetuals in which arbitrage bots hold their short positions. */
  VELKOR_SWAP: 'velkor.binance.swap',

  // External exchanges.
  BIBOX: 'bibox',
  BITZ: 'bitz',
  COINPARK: 'coinpark',
  GATE_IO: 'gate.io',
  BITGET: 'bitget',
  BYBIT: 'bybit',
} as const;

/** What an exchange supports. Pages only read `support`; the other fields are for the functions in `market/spare`. */
export interface MarketSupport {
  /** Supported kinds of orders and bots. */
  support: readonly ExchangeOrderType[];
  /** Trading logic runs on the device. */
  localLogic?: boolean;
  /** Requests go through the servers of the app's own exchange. */
  useCloud?: boolean;
  webSocket?: boolean;
  /** A fraction: 0.0005 is 0.05%. */
  feeRate?: number;
  portfolio?: boolean;
  /** When the user adds an API key of the exchange, checks whether the key may trade. */
  importCheckTradePermission?: boolean;
  /** Tag of its perpetuals, if it has any. */
  futureTag?: string;
  supportStopLoss?: boolean;
  /** Listed for the strategies named "AI shocks". */
  aiShocks?: boolean;
}

const { limit, market, post } = ExchangeOrderType;
const manualOrders = [limit, market, post];

export const MARKET_ORDER_SUPPORT_DESC: Record<string, MarketSupport> = {
  [ExchangeID.VIZEDIR2]: {
    support: Object.values(ExchangeOrderType),
    useCloud: true,
    webSocket: true,
    feeRate: 0.0005,
    portfolio: true,
    futureTag: 'perpetual',
    supportStopLoss: true,
    aiShocks: true,
  },
  [ExchangeID.VELKOR_SWAP]: { support: manualOrders, useCloud: true, futureTag: 'perpetual' },
  [ExchangeID.BIBOX]: { support: manualOrders },
  [ExchangeID.BITZ]: { support: manualOrders },
  [ExchangeID.COINPARK]: { support: manualOrders },
  [ExchangeID.GATE_IO]: { support: manualOrders },
  [ExchangeID.BITGET]: { support: manualOrders },
  [ExchangeID.BYBIT]: { support: manualOrders },
};

export const normalizeId = (id: string) => id.toLowerCase().trim();

/** Whether this is the app's own exchange, by its old or new id. */
export const isVelkor = (id: string | undefined): boolean => {
  const normalizedId = normalizeId(id ?? '');
  return normalizedId === ExchangeID.VIZEDIR2 || normalizedId === ExchangeID.VELKOR;
};

/** Whether spot orders and balances use version 2 of the signed API. */
export const checkMarketSupportV2Api = (id?: string): boolean => isVelkor(id);

import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { EXCHANGE_VIZEDIR2 } from '@/market/quotation/exchanges';

/** The markets on which the app knows how to trade: the own one, and outside exchanges through keys of the user. */
export const ExchangeID = {
  VIZEDIR2: EXCHANGE_VIZEDIR2,
  /** The old id of the own market. */
  VELKOR: 'velkor',
  VELKOR_SWAP: 'velkor.binance.swap',
  BIBOX: 'bibox',
  BITZ: 'bitz',
  COINPARK: 'coinpark',
  GATE_IO: 'gate.io',
  BITGET: 'bitget',
  BYBIT: 'bybit',
} as const;

export interface MarketSupport {
  /** The kinds of order and bot that it offers. */
  support: readonly ExchangeOrderType[];
  /** Its trading works on the phone itself. */
  localLogic?: boolean;
  /** It is reached through the exchange's own servers. */
  useCloud?: boolean;
  webSocket?: boolean;
  feeRate?: number;
  portfolio?: boolean;
  importCheckTradePermission?: boolean;
  /** The tag of its perpetuals; none when it has none. */
  futureTag?: string;
  supportStopLoss?: boolean;
  aiShocks?: boolean;
}

const { limit, market, post } = ExchangeOrderType;
const byHand = [limit, market, post];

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
  [ExchangeID.VELKOR_SWAP]: { support: byHand, useCloud: true, futureTag: 'perpetual' },
  [ExchangeID.BIBOX]: { support: byHand },
  [ExchangeID.BITZ]: { support: byHand },
  [ExchangeID.COINPARK]: { support: byHand },
  [ExchangeID.GATE_IO]: { support: byHand },
  [ExchangeID.BITGET]: { support: byHand },
  [ExchangeID.BYBIT]: { support: byHand },
};

export const normalId = (id: string) => id.toLowerCase().trim();

/** Whether a market is the exchange's own spot market, by either of its ids. */
export const isVelkor = (id: string | undefined): boolean => {
  const known = normalId(id ?? '');
  return known === ExchangeID.VIZEDIR2 || known === ExchangeID.VELKOR;
};

/** Its spot orders and balances go through the newer signed interface. */
export const checkMarketSupportV2Api = (id?: string): boolean => isVelkor(id);

import { EXCHANGE_VIZEDIR2 } from '@/market/quotation/exchanges';
import { ExchangeOrderType } from '@/base/trade/orderTypes';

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

interface MarketSupport {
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

const normalId = (id: string) => id.toLowerCase().trim();

/** Whether a market is the exchange's own spot market, by either of its ids. */
export const isVelkor = (id: string | undefined): boolean => {
  const known = normalId(id ?? '');
  return known === ExchangeID.VIZEDIR2 || known === ExchangeID.VELKOR;
};

const supportOf = (id: string): MarketSupport | undefined =>
  MARKET_ORDER_SUPPORT_DESC[isVelkor(id) ? ExchangeID.VIZEDIR2 : normalId(id)];

/** What a market offers; nothing for no market, and a failure for one that the app doesn't know. */
export const loadTradeExchangeInfo = (id: string): MarketSupport | undefined => {
  if (!id) return undefined;
  const support = supportOf(id);
  if (!support) throw new Error(`not support ${id} yet`);
  return support;
};

const classicKinds = [
  'stopLimit',
  'grid',
  'gridClassic',
  'gridPro',
  'ig',
  'gridLoan',
  'gridShort',
  'gridLeverage',
  'gridLeverageShort',
] as const;
const botKinds = [...classicKinds, 'gridV3', 'gridFuture'] as const;
const offersAny = ({ support }: MarketSupport, kinds: readonly ExchangeOrderType[]) =>
  kinds.some((kind) => support.includes(kind));
const marketsWhere = (isWanted: (support: MarketSupport) => boolean) =>
  Object.entries(MARKET_ORDER_SUPPORT_DESC).flatMap(([id, support]) => (isWanted(support) ? id : []));

export const isTradeSupported = (id: string): boolean =>
  isVelkor(id) || Boolean(supportOf(id)?.support.length);
export const isBotTradeSupported = (id: string): boolean =>
  isVelkor(id) || offersAny(supportOf(id) ?? { support: [] }, botKinds);
/** Whether classic bots can run on a market: elsewhere there is nothing to ask for. */
export const shouldCheckStrategyOrder = (id: string = ExchangeID.VIZEDIR2): boolean =>
  offersAny(supportOf(id) ?? { support: [] }, [...botKinds, 'aip', 'twap', 'trailingStop']);
export const checkMarketAccessWithHMCloud = (id: string): boolean =>
  isVelkor(id) || (supportOf(id)?.useCloud ?? false);
/** Its spot orders and balances go through the newer signed interface. */
export const checkMarketSupportV2Api = (id?: string): boolean => isVelkor(id);

/** The markets that offer any of some kinds; the own one is always among them. */
export const getSupportedMarketListWithOrderTypes = (kinds: readonly ExchangeOrderType[]): string[] => [
  ...new Set([...marketsWhere((support) => offersAny(support, kinds)), ExchangeID.VIZEDIR2]),
];
export const getSupportedMarketList = (kind: ExchangeOrderType) =>
  getSupportedMarketListWithOrderTypes([kind]);

const fromCloud = [
  'webSocket',
  'support',
  'useCloud',
  'feeRate',
  'portfolio',
  'importCheckTradePermission',
  'futureTag',
  'supportStopLoss',
] as const;

type CloudSupport = { [Name in keyof MarketSupport]?: MarketSupport[Name] | null };

/** The servers may change what markets offer, while the app runs; null takes it away. */
export const mergeCloudMarketDescInfo = (changes: Record<string, CloudSupport>) => {
  for (const [id, change] of Object.entries(changes)) {
    const known = MARKET_ORDER_SUPPORT_DESC[id];
    const changed = fromCloud
      .filter((name) => name in change)
      .map((name) => [name, change[name] ?? (name === 'support' ? [] : undefined)]);
    if (known) Object.assign(known, Object.fromEntries(changed));
  }
};

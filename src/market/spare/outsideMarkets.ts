// Spare: which orders and bots other exchanges support. No page uses this at present, as users can only trade on the app's own
// exchange. With `TradeAPIImpl`, they could trade on others by an API key. Each exchange is a "market" here; the app's own has the id
// `VIZEDIR2`.

import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import {
  ExchangeID,
  isVelkor,
  MARKET_ORDER_SUPPORT_DESC,
  type MarketSupport,
  normalizeId,
} from '@/market/catalogue/marketSupport';

/** What a market supports. Undefined if the app doesn't know it. */
export const supportOf = (id: string): MarketSupport | undefined =>
  MARKET_ORDER_SUPPORT_DESC[isVelkor(id) ? ExchangeID.VIZEDIR2 : normalizeId(id)];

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

export const botKinds = [...classicKinds, 'gridV3', 'gridFuture'] as const;

export const offersAny = ({ support }: MarketSupport, kinds: readonly ExchangeOrderType[]) =>
  kinds.some((kind) => support.includes(kind));

export const isTradeSupported = (id: string): boolean =>
  isVelkor(id) || Boolean(supportOf(id)?.support.length);

export const isBotTradeSupported = (id: string): boolean =>
  isVelkor(id) || offersAny(supportOf(id) ?? { support: [] }, botKinds);

/** Whether requests to a market go through the servers of the app's own exchange (`HMCloud`). */
export const checkMarketAccessWithHMCloud = (id: string): boolean =>
  isVelkor(id) || (supportOf(id)?.useCloud ?? false);

export const getSupportedMarketList = (kind: ExchangeOrderType) =>
  getSupportedMarketListWithOrderTypes([kind]);

/** Fields that the server can change. */
const changeableFields = [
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

/** Applies changes of the server to what markets support. `null` removes a field. */
export const mergeCloudMarketDescInfo = (changes: Record<string, CloudSupport>) => {
  for (const [id, change] of Object.entries(changes)) {
    const currentSupport = MARKET_ORDER_SUPPORT_DESC[id];
    const changed = changeableFields
      .filter((name) => name in change)
      .map((name) => [name, change[name] ?? (name === 'support' ? [] : undefined)]);
    if (currentSupport) Object.assign(currentSupport, Object.fromEntries(changed));
  }
};

/** Like `supportOf`, but throws for unknown markets. Undefined without an id. */
export const loadTradeExchangeInfo = (id: string): MarketSupport | undefined => {
  if (!id) return undefined;
  const support = supportOf(id);
  if (!support) throw new Error(`not support ${id} yet`);
  return support;
};

const marketsWhere = (matches: (support: MarketSupport) => boolean) =>
  Object.entries(MARKET_ORDER_SUPPORT_DESC).flatMap(([id, support]) => (matches(support) ? id : []));

/** Markets that support any of the given kinds. Always includes the app's own exchange. */
export const getSupportedMarketListWithOrderTypes = (kinds: readonly ExchangeOrderType[]): string[] => [
  ...new Set([...marketsWhere((support) => offersAny(support, kinds)), ExchangeID.VIZEDIR2]),
];

/** Markets with classic bots. */
export const getBotSupportMarketList = () =>
  marketsWhere((support) => offersAny(support, [...classicKinds, 'trailingStop']));

/** Markets listed for the strategies named "AI shocks". */
export const getSupportAIShocksMarketList = () => marketsWhere(({ aiShocks }) => aiShocks === true);

/** Whether a market has perpetuals. */
export const checkMarketSupportSwap = (id: string): boolean =>
  Boolean(MARKET_ORDER_SUPPORT_DESC[normalizeId(id)]?.futureTag);

/** Whether a market can have bots, so that their orders have to be loaded. */
export const shouldCheckStrategyOrder = (id: string = ExchangeID.VIZEDIR2): boolean =>
  offersAny(supportOf(id) ?? { support: [] }, [...botKinds, 'aip', 'twap', 'trailingStop']);

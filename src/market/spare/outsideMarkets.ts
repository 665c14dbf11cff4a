// Spare: part of this area's interface, but no page uses it at present.
//
// Which orders and bots each exchange supports. Exchanges are called "markets" here. Users can only trade on the app's own one, with
// the id `VIZEDIR2`.

import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import {
  ExchangeID,
  isVelkor,
  MARKET_ORDER_SUPPORT_DESC,
  type MarketSupport,
  normalizeId,
} from '@/market/catalogue/marketSupport';

/** Undefined if the app doesn't know the market. */
const marketOf = (id: string): MarketSupport | undefined =>
  MARKET_ORDER_SUPPORT_DESC[isVelkor(id) ? ExchangeID.VIZEDIR2 : normalizeId(id)];

// The functions below look for slightly different kinds of bots. At present, these differences have no effect: the app's own exchange
// supports all kinds, and the others none.

const classicKinds = [
  // The app lists these orders among the bots.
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

const supportsAny = ({ support }: MarketSupport, kinds: readonly ExchangeOrderType[]) =>
  kinds.some((kind) => support.includes(kind));

export const isTradeSupported = (id: string): boolean =>
  isVelkor(id) || Boolean(marketOf(id)?.support.length);

export const isBotTradeSupported = (id: string): boolean =>
  isVelkor(id) || supportsAny(marketOf(id) ?? { support: [] }, botKinds);

/** Whether requests to a market go through the servers of the app's own exchange (`HMCloud`). */
export const checkMarketAccessWithHMCloud = (id: string): boolean =>
  isVelkor(id) || (marketOf(id)?.useCloud ?? false);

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

type MarketChange = { [Name in keyof MarketSupport]?: MarketSupport[Name] | null };

/** Applies changes of the server to what markets support. `null` removes a field. */
export const mergeCloudMarketDescInfo = (changes: Record<string, MarketChange>) => {
  for (const [id, change] of Object.entries(changes)) {
    const market = MARKET_ORDER_SUPPORT_DESC[id];
    const changed = changeableFields
      .filter((name) => name in change)
      .map((name) => [name, change[name] ?? (name === 'support' ? [] : undefined)]);
    if (market) Object.assign(market, Object.fromEntries(changed));
  }
};

/** Like `marketOf`, but throws for unknown markets. Undefined without an id. */
export const loadTradeExchangeInfo = (id: string): MarketSupport | undefined => {
  if (!id) return undefined;
  const market = marketOf(id);
  if (!market) throw new Error(`not support ${id} yet`);
  return market;
};

const marketsWhere = (matches: (market: MarketSupport) => boolean) =>
  Object.entries(MARKET_ORDER_SUPPORT_DESC).flatMap(([id, market]) => (matches(market) ? id : []));

/** Markets that support any of the given kinds. Always includes the app's own exchange. */
export const getSupportedMarketListWithOrderTypes = (kinds: readonly ExchangeOrderType[]): string[] => [
  ...new Set([...marketsWhere((market) => supportsAny(market, kinds)), ExchangeID.VIZEDIR2]),
];

/** Markets with classic bots. */
export const getBotSupportMarketList = () =>
  marketsWhere((market) => supportsAny(market, [...classicKinds, 'trailingStop']));

/** Markets listed for the strategies named "AI shocks". */
export const getSupportAIShocksMarketList = () => marketsWhere(({ aiShocks }) => aiShocks === true);

/** Whether a market has perpetuals. Unlike `marketOf`, this doesn't accept the old id of the app's own exchange. */
export const checkMarketSupportSwap = (id: string): boolean =>
  Boolean(MARKET_ORDER_SUPPORT_DESC[normalizeId(id)]?.futureTag);

/** Whether a market can have bots, so that their orders have to be loaded. */
export const shouldCheckStrategyOrder = (id: string = ExchangeID.VIZEDIR2): boolean =>
  supportsAny(marketOf(id) ?? { support: [] }, [...botKinds, 'aip', 'twap', 'trailingStop']);

import type { PlainMessageId } from '@/base/texts/translate';
import type { ExchangeOrderType, ManualOrderType } from '@/base/trade/orderTypes';
import * as arbitrages from './arbitrages';
import * as orders from './conditionalOrders';
import * as financial from './financialBots';
import * as futuresGrids from './futuresGrids';
import * as positions from './futuresSmartTrade';
import type { Kind } from './Kind';
import * as groups from './orderGroups';
import * as portfolios from './portfolios';
import * as spotGrids from './spotGrids';

// The servers have many types of bots, which differ in their records and requests. Each has a `Kind`, which describes these
// differences, so that other code needs no lists of types.

/** Types of bots, without manual orders. */
export type BotType = Exclude<ExchangeOrderType, ManualOrderType | 'unknown'>;

/** By the server's name of the type. A missing type is a compile error. */
const kinds = {
  grid: spotGrids.grid,
  gridClassic: spotGrids.gridClassic,
  gridPro: spotGrids.gridPro,
  gridV3: spotGrids.gridV3,
  gridV4: spotGrids.gridV4,
  grid_v5: spotGrids.gridV5,
  ig: spotGrids.infinityGrid,
  gridShort: spotGrids.reverseGrid,
  gridLoan: spotGrids.loanGrid,
  gridLeverage: spotGrids.leverageGrid,
  gridLeverageShort: spotGrids.leverageShortGrid,
  // Among the spot grids, as it has the same record.
  gridFuture: spotGrids.olderFuturesGrid,
  future_grid_v4: futuresGrids.futuresGrid,
  future_hedge_grid: futuresGrids.hedgeGrid,
  martingale: portfolios.martingale,
  futures_martingale: portfolios.futuresMartingale,
  smart_rebalance: portfolios.rebalance,
  smart_copy: portfolios.smartCopy,
  aip: orders.aip,
  enhanced_aip: orders.enhancedAip,
  twap: orders.twap,
  stopLimit: orders.stopLimit,
  stop_limit_pro: orders.stopLimitPro,
  trailingStop: orders.trailingStop,
  trailingBuy: orders.trailingBuy,
  trailingSell: orders.trailingSell,
  smartTrade: orders.smartTrade,
  futures_smart_trade: positions.futuresSmartTrade,
  futures_lite: positions.futuresLite,
  fsa: arbitrages.arbitrage,
  cm_fsa: arbitrages.coinArbitrage,
  reverse_fsa: arbitrages.reverseArbitrage,
  copy_bot: groups.copyBot,
  order_group: groups.group,
  dual_auto: financial.dual,
  bitfinex_certificate: financial.certificate,
} satisfies Record<BotType, Kind>;

type Readers<Type extends BotType> = (typeof kinds)[Type]['records'];
type ResultOf<Read> = Read extends (...given: never) => infer Result ? Result : never;
/** Fields that only bots of this type have, such as `exchangeGridV5Order`: each is the result of a converter in `Kind.records`. */
export type RecordsOf<Type extends BotType> = {
  readonly [Name in keyof Readers<Type>]: ResultOf<Readers<Type>[Name]>;
};

/** Converts a union to an intersection: `A | B` to `A & B`. */
type MergeUnion<Each> = (Each extends Each ? (each: Each) => void : never) extends (all: infer All) => void
  ? All
  : never;
/** The type-specific fields of all bots together. */
export type BotRecords = MergeUnion<{ [Type in BotType]: RecordsOf<Type> }[BotType]>;

const byType: ReadonlyMap<unknown, Kind> = new Map(Object.entries(kinds));

export const isBotType = (type: unknown): type is BotType => byType.has(type);
/** Undefined for manual orders and for types that this version doesn't support. */
export const kindOf = (type: unknown): Kind | undefined => byType.get(type);

/** Types that fulfil a condition. */
export const typesWhere = (matches: (kind: Kind) => boolean): string[] =>
  Object.entries<Kind>(kinds).flatMap(([type, kind]) => (matches(kind) ? type : []));

export const botTypeName = (type: unknown): PlainMessageId => kindOf(type)?.name ?? 'bot_kind_other';
/** Whether bots of this type repeat dual investments. */
export const isFinancialBotType = (type: unknown): boolean => kindOf(type)?.isDualInvestment ?? false;

import { TraderAccountRiskState } from '@/futures/terms/funds';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { type Numeric } from '@/network/number/SafeDecimal';
import { AssetMarginMode, FutureOrderMarginType, OrderPositionMode } from '@/order/terms';

/** Open position. Quantities are in the base coin, amounts in the quote coin, all as decimal strings. */
export interface FuturesPosition {
  position_id: string;
  /** BTC.PERP/USDT */
  symbol: string;
  /** A position whose side is unknown can't be changed. */
  position_side: 'LONG' | 'SHORT' | 'unknown';
  isolated_mode: FutureOrderMarginType;
  /** Below 0 for a short position. */
  positionQuantity: string;
  avgPrice: string;
  leverage?: string;
  maint_margin: string;
  initialMargin?: string;
  /** Margin assigned to an isolated position. */
  isolatedMargin?: string;
  positionValue?: string;
  /** Maintenance margin divided by equity: 0.0123 is 1.23%. At 1, the exchange liquidates positions. */
  marginRate?: string;
  unrealizedPnl?: string;
  /** Profit relative to the initial margin, as a fraction. */
  unrealizedPnlRate?: string;
  realizedPnl: string;
  /** Not 0 if a part has been liquidated. */
  qty_liquidated: string;
  /** Liquidation price. 0 or less if the position can't be liquidated. */
  maint_price?: string;
  created_time: number;
}

/** Fields that depend on the whole account. Undefined if the last push of the position omitted them. */
export const wsPositionDerivedFields = [
  'leverage',
  'marginRate',
  'initialMargin',
  'positionValue',
  'unrealizedPnl',
  'unrealizedPnlRate',
] as const satisfies (keyof FuturesPosition)[];

/** Whether a position is only known from a push. It can't be changed until the next response adds the missing values. */
export const isWebSocketPosition = (position: FuturesPosition): boolean =>
  wsPositionDerivedFields.some((name) => position[name] === undefined);

/** Balance of a margin coin. */
export interface FuturesBalance {
  coin: string;
  /** Balance without the profit of open positions. 0 if it is negative: see `debts`. */
  free: string;
  /** Negative or 0. */
  debts: string;
  unrealized_pnl: string;
  /** Total value, with unrealized profit and the margin of isolated positions. */
  assets: string;
  /** Amount available for new orders. */
  available: string;
}

/** Risk values of an account in multi-asset margin mode, in USDT. */
export interface QuoteRisk {
  assets_margin_mode: AssetMarginMode | 'unknown';
  multi_maint_margin: Numeric;
  multi_mode_equity: Numeric;
}

/** The futures account. Unchanged parts keep their object identity between updates. */
export interface CustomAsset {
  positions: FuturesPosition[];
  /** Positions in the demo currency. */
  virtualPositions: FuturesPosition[];
  balances: FuturesBalance[];
  /** Whether balances have been received: a missing coin then has a balance of 0. */
  areBalancesKnown: boolean;
  /** By pair: one position, or one per side in hedge mode. */
  positionMap: Partial<Record<string, FuturesPosition[]>>;
  positionIdMap: Partial<Record<string, FuturesPosition>>;
  balanceMap: Partial<Record<string, FuturesBalance>>;
  /** `BUYSELL` is the one-way mode, `OPENCLOSE` the hedge mode. */
  positionMode: OrderPositionMode;
  assets_margin_mode: AssetMarginMode | 'unknown';
  quoteRisks: QuoteRisk[];
  riskState: TraderAccountRiskState;
  /** Positions in the demo currency count, too. */
  hasPositions: boolean;
}

/** Whether a pair or coin uses the demo currency. */
export const isVirtualSymbol = (symbol: string): boolean =>
  symbol === VIRTUAL_CURRENCY || symbol.endsWith(`/${VIRTUAL_CURRENCY}`);

/** Cross positions that share the balance of a coin as their margin. */
export const crossPositionsIn = (positions: readonly FuturesPosition[], coin: string): FuturesPosition[] =>
  positions.filter(({ isolated_mode, symbol }) => isolated_mode === 'CROSS' && symbol.endsWith(`/${coin}`));

/** Balance available for new orders: "NaN" before balances have been received. */
export const availableBalanceIn = (
  { balanceMap, areBalancesKnown }: Pick<CustomAsset, 'balanceMap' | 'areBalancesKnown'>,
  coin: string,
): string => balanceMap[coin]?.available ?? (areBalancesKnown ? '0' : 'NaN');

/*
 * Describes the orders and bots that act on a price or a schedule, each as a constant built on one
 * private set of shared traits. A kind spreads those traits first and then states its name, its
 * records and whatever differs, so a later line wins over the default. The shared set is checked
 * without name and records, which leaves each kind to supply both.
 */
import {
  convertAip,
  convertSmartTrade,
  convertStopLimit,
  convertStopLimitPro,
  convertTrailingStop,
  convertTwap,
} from '../orders/kinds/conditionalOrders';
import { convertEnhancedAip } from '../orders/kinds/portfolios';
import type { Kind } from './Kind';
import { classic, older } from './Service';

// Orders that wait for their price or their time.

const order = {
  service: older,
  trades: 'pair',
  isFinancial: false,
  waits: false,
  unknownRefusal: undefined,
  curve: 'profit',
  orderCounts: 'record',
  tellsNeeds: false,
  endReasons: undefined,
  leavesGroup: false,
  profitBatch: undefined,
  hasOwnGroups: false,
  isApart: false,
  sharedUnder: 's',
} as const satisfies Omit<Kind, 'name' | 'records'>;

/**
 * The service has to stand below the spread; above it, the shared older one would win.
 */
export const stopLimit = {
  ...order,
  name: 'bot_kind_conditional',
  records: { exchangeStopLimitOrder: convertStopLimit },
  service: classic,
} satisfies Kind;
/**
 * Keeps the shared service, and shares its display name with stopLimit, so the name can't tell the
 * two apart.
 */
export const stopLimitPro = {
  ...order,
  name: 'bot_kind_conditional',
  records: { exchangeSLProOrder: convertStopLimitPro },
  isApart: true,
} satisfies Kind;
export const trailingStop = {
  ...order,
  name: 'bot_kind_trailing',
  records: { exchangeTrailingStopLimitOrder: convertTrailingStop },
  service: classic,
} satisfies Kind;
/** The servers keep these two as smart trades. */
export const trailingBuy = { ...order, name: 'bot_create_trailing_buy', records: {} } satisfies Kind;
export const trailingSell = { ...order, name: 'bot_create_trailing_sell', records: {} } satisfies Kind;
/**
 * Replaces the shared undefined endReasons with 'bot'.
 */
export const smartTrade = {
  ...order,
  name: 'bot_kind_smart_trade',
  records: { exchangeSmartTradeOrder: convertSmartTrade },
  endReasons: 'bot',
} satisfies Kind;

export const twap = {
  ...order,
  name: 'bot_kind_twap',
  records: { exchangeTWAPOrder: convertTwap },
  service: classic,
} satisfies Kind;
/**
 * Shares its name with enhancedAip, but trades one pair.
 */
export const aip = {
  ...order,
  name: 'bot_kind_recurring',
  records: { exchangeAIPOrder: convertAip },
  service: classic,
} satisfies Kind;
/** The same with several coins. */
export const enhancedAip = {
  ...order,
  name: 'bot_kind_recurring',
  records: { exchangeEnhancedAipOrder: convertEnhancedAip },
  service: { ...older, takesPlans: true },
  trades: 'coins',
} satisfies Kind;

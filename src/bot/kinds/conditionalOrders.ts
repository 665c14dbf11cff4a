import {
  convertAip,
  convertSmartTrade,
  convertStopLimit,
  convertStopLimitPro,
  convertTrailingStop,
  convertTwap,
} from '@/bot/read/conditionalRecord';
import { convertEnhancedAip } from '@/bot/read/portfolioRecord';
import { defaultKind, type Kind } from './Kind';
import { olderService } from './Service';

// Types of orders that wait for a price or a time. Each one has a name and functions that parse its own data in the server's record
// (`records`). Those with undefined `endReasons` can only be cancelled. One service, `olderService`, handles the requests of all.
// Types with a `service` of their own only differ in the form of some requests.

/** The oldest types have one path for closing any bot, so its id is only in the body. */
const closedById = { ...olderService, closingFormat: 'idOnlyInBody' } as const;

/** Listed among the bots, unlike `stopLimitPro`. */
export const stopLimit = {
  ...defaultKind,
  name: 'bot_kind_conditional',
  records: { exchangeStopLimitOrder: convertStopLimit },
  endReasons: undefined,
  service: closedById,
} satisfies Kind;
/** Listed on the spot page instead of among the bots. */
export const stopLimitPro = {
  ...defaultKind,
  name: 'bot_kind_conditional',
  records: { exchangeSLProOrder: convertStopLimitPro },
  endReasons: undefined,
  service: { ...olderService, closingFormat: 'signedWithoutBody' },
  isListedWithSpotOrders: true,
} satisfies Kind;
export const trailingStop = {
  ...defaultKind,
  name: 'bot_kind_trailing',
  records: { exchangeTrailingStopLimitOrder: convertTrailingStop },
  service: closedById,
} satisfies Kind;
/** The server stores these two as smart trades, so they have no records of their own. */
export const trailingBuy = { ...defaultKind, name: 'bot_create_trailing_buy', records: {} } satisfies Kind;
export const trailingSell = { ...defaultKind, name: 'bot_create_trailing_sell', records: {} } satisfies Kind;
export const smartTrade = {
  ...defaultKind,
  name: 'bot_kind_smart_trade',
  records: { exchangeSmartTradeOrder: convertSmartTrade },
} satisfies Kind;

export const twap = {
  ...defaultKind,
  name: 'bot_kind_twap',
  records: { exchangeTWAPOrder: convertTwap },
  endReasons: undefined,
  service: closedById,
} satisfies Kind;
export const aip = {
  ...defaultKind,
  name: 'bot_kind_recurring',
  records: { exchangeAIPOrder: convertAip },
  service: closedById,
} satisfies Kind;
/** Recurring purchases of several coins. */
export const enhancedAip = {
  ...defaultKind,
  name: 'bot_kind_recurring',
  records: { exchangeEnhancedAipOrder: convertEnhancedAip },
  // Added funds buy coins at once, in addition to the plan.
  service: { ...olderService, hasPurchasePlan: true, addsFundsBy: 'purchase' },
  pairSource: 'coins',
} satisfies Kind;

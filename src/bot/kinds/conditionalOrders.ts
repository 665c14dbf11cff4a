import {
  convertAip,
  convertSmartTrade,
  convertStopLimit,
  convertStopLimitPro,
  convertTrailingStop,
  convertTwap,
} from '@/bot/read/conditionalRecord';
import { convertEnhancedAip } from '@/bot/read/portfolioRecord';
import { type Kind, usual } from './Kind';
import { classic, older } from './Service';

// Orders that wait for a price or a time.

export const stopLimit = {
  ...usual,
  name: 'bot_kind_conditional',
  records: { exchangeStopLimitOrder: convertStopLimit },
  endReasons: undefined,
  service: classic,
} satisfies Kind;
export const stopLimitPro = {
  ...usual,
  name: 'bot_kind_conditional',
  records: { exchangeSLProOrder: convertStopLimitPro },
  endReasons: undefined,
  service: { ...older, closing: 'signed' },
  isListedSeparately: true,
} satisfies Kind;
export const trailingStop = {
  ...usual,
  name: 'bot_kind_trailing',
  records: { exchangeTrailingStopLimitOrder: convertTrailingStop },
  service: classic,
} satisfies Kind;
/** The server stores these two as smart trades. */
export const trailingBuy = { ...usual, name: 'bot_create_trailing_buy', records: {} } satisfies Kind;
export const trailingSell = { ...usual, name: 'bot_create_trailing_sell', records: {} } satisfies Kind;
export const smartTrade = {
  ...usual,
  name: 'bot_kind_smart_trade',
  records: { exchangeSmartTradeOrder: convertSmartTrade },
} satisfies Kind;

export const twap = {
  ...usual,
  name: 'bot_kind_twap',
  records: { exchangeTWAPOrder: convertTwap },
  endReasons: undefined,
  service: classic,
} satisfies Kind;
export const aip = {
  ...usual,
  name: 'bot_kind_recurring',
  records: { exchangeAIPOrder: convertAip },
  service: classic,
} satisfies Kind;
/** Recurring purchases of several coins. */
export const enhancedAip = {
  ...usual,
  name: 'bot_kind_recurring',
  records: { exchangeEnhancedAipOrder: convertEnhancedAip },
  service: { ...older, takesPlans: true, takesMoneyAs: 'purchase' },
  trades: 'coins',
} satisfies Kind;

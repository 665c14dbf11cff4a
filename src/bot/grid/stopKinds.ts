import { $num, type FormatNum } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { GridStopType, PriceStop, ProfitStop } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Order type used for closing when the price is reached. */
export const closeOrderTypes: Record<PriceStop, 'market' | 'limit'> = {
  price: 'market',
  price_limit: 'limit',
};

/** Display and conversion of a stop level: the profit at which a bot closes, as a fraction of the investment or as an amount. */
interface ProfitStopTerms {
  /** Field for the stop level. Its sign is chosen separately. Default unit: the coin of the profit. */
  field: { label: PlainMessageId; precision: number; unit?: string };
  /** Value in the field for a level of 1. */
  fieldFactor: number;
  /** Current profit in the unit of the level. */
  currentOf: (profit: { amount: string; ratio: string }) => string;
  /** Converts a level to a fraction of the investment. Undefined if the investment is unknown. */
  toFraction: (level: Numeric, invested?: Numeric) => SafeDecimal | undefined;
  text: (level: Numeric, coin: string) => string;
  /** Short text for cards, forms and confirmations. */
  shortText: (level: Numeric, num: FormatNum) => string;
}

/** Stops that refer to the profit of a bot. Levels of losses are negative. */
export const profitStops: Record<ProfitStop, ProfitStopTerms> = {
  profit_ratio: {
    field: { label: 'running_stop_by_ratio', precision: 2, unit: '%' },
    fieldFactor: 100,
    currentOf: ({ ratio }) => ratio,
    toFraction: (level) => new SafeDecimal(level),
    text: (level) =>
      `${$st('trade_wallet_degen_pnl')} ${$num(level, { style: 'percent', sign: 'always', precision: 2 })}`,
    shortText: (level, num) => `${$st('trade_wallet_degen_pnl')} ${num(level, { style: 'percent' })}`,
  },
  profit_amount: {
    field: { label: 'running_stop_by_amount', precision: 8 },
    fieldFactor: 1,
    currentOf: ({ amount }) => amount,
    toFraction: (level, invested) =>
      isPositive(invested) ? new SafeDecimal(level).div(invested) : undefined,
    text: (level, coin) =>
      `${$st('trade_wallet_degen_pnl')} ${$num(level, { precision: 8, sign: 'always', coin })}`,
    shortText: (level, num) =>
      `${$st('sf_amount_label')} ${num(level, { precision: 'default', sign: 'always', subscriptZeros: true })}`,
  },
};

export const isProfitStop = (kind: unknown): kind is ProfitStop =>
  typeof kind === 'string' && Object.hasOwn(profitStops, kind);

/** Converts a level to the unit of its field, and keeps the sign. Prices stay as they are. */
export const stopLevelFieldValue = (kind: GridStopType, level: Numeric): SafeDecimal =>
  new SafeDecimal(level).times(isProfitStop(kind) ? profitStops[kind].fieldFactor : 1);

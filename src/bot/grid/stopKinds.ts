import { $num, type WriteNumber } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { GridStopType, PriceStop, ProfitStop } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** At what the position closes once the price is there. */
export const closesAt: Record<PriceStop, 'market' | 'limit'> = { price: 'market', price_limit: 'limit' };

interface ProfitStopTerms {
  /** Where a level is typed, without its sign; what has no unit is counted in the coin of the profit. */
  field: { label: PlainMessageId; precision: number; unit?: string };
  /** What a level of 1 is in its field. */
  one: number;
  /** What the bot has gained, as a level counts it. */
  gained: (profit: { amount: string; ratio: string }) => string;
  /** Which part of the investment a level is; nothing where nobody can tell. */
  shareOf: (level: Numeric, invested?: Numeric) => SafeDecimal | undefined;
  text: (level: Numeric, coin: string) => string;
  /** Among the other settings of a futures grid. */
  shortText: (level: Numeric, num: WriteNumber) => string;
}

/** Stops that go by what a bot has gained: less than 0 is a loss. */
export const profitStops: Record<ProfitStop, ProfitStopTerms> = {
  profit_ratio: {
    field: { label: 'running_stop_by_ratio', precision: 2, unit: '%' },
    one: 100,
    gained: ({ ratio }) => ratio,
    shareOf: (level) => new SafeDecimal(level),
    text: (level) =>
      `${$st('trade_wallet_degen_pnl')} ${$num(level, { style: 'percent', sign: 'always', precision: 2 })}`,
    shortText: (level, num) => `${$st('trade_wallet_degen_pnl')} ${num(level, { style: 'percent' })}`,
  },
  profit_amount: {
    field: { label: 'running_stop_by_amount', precision: 8 },
    one: 1,
    gained: ({ amount }) => amount,
    shareOf: (level, invested) => (isPositive(invested) ? new SafeDecimal(level).div(invested) : undefined),
    text: (level, coin) =>
      `${$st('trade_wallet_degen_pnl')} ${$num(level, { precision: 8, sign: 'always', coin })}`,
    shortText: (level, num) =>
      `${$st('sf_amount_label')} ${num(level, { precision: 'default', sign: 'always', subscriptZeros: true })}`,
  },
};

export const isProfitStop = (kind: unknown): kind is ProfitStop =>
  typeof kind === 'string' && Object.hasOwn(profitStops, kind);

/** A level as its field has it. */
export const typedLevel = (kind: GridStopType, level: Numeric): SafeDecimal =>
  new SafeDecimal(level).times(isProfitStop(kind) ? profitStops[kind].one : 1);

import { startImmediately } from '@/bot/martingale/signals';
import type { DiyOrder, MartingaleForm } from '@/bot/martingale/spotForm';
import type { MartingaleSuggestion } from '@/bot/martingale/suggestions';
import { MartingalePriceScaleType, MartingaleSubType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { kinds } from './kind';

// State of the form for a new martingale. This bot buys a coin, and buys more each time its price falls by a certain step ("safety
// orders"). It sells all of it once the price is above the average cost (`takeProfit`), and starts the next round. A smart trade is
// a variant whose orders also wait until the price reverses.

/** How orders are defined: as suggested, by steps, or individually. */
export type OrderDefinition = 'proposed' | 'steps' | 'table';

export interface Variant {
  subType: keyof typeof MartingaleSubType;
  /** The bot trades several coins. */
  isMulti: boolean;
  /** Ways to define the orders that the form offers as tabs. */
  ways: readonly OrderDefinition[];
}

const single: Variant = {
  subType: MartingaleSubType.normal,
  isMulti: false,
  ways: ['proposed', 'steps', 'table'],
};
const variants: Partial<Record<string, Variant>> = {
  martingale_single: single,
  martingale_multi: { ...single, isMulti: true },
  martingale_smart_trade: {
    subType: MartingaleSubType.smart_trade,
    isMulti: false,
    ways: ['steps', 'table'],
  },
} satisfies Record<(typeof kinds)[number]['key'], Variant>;
export const variantOf = ({ key }: { key: string }): Variant => variants[key] ?? single;

/**
 * Values of the form, in the units of `MartingaleForm`: rates are percentages. An empty string means that a value isn't set.
 * `martingaleOf` selects the values to send: add new ones there, too.
 */
export const emptyDraft = {
  /** How the orders are defined. */
  way: 'proposed' as OrderDefinition,
  /** Risk of the selected suggestion, such as "balanced". Empty for the default one. */
  riskType: '',
  /** Keys of the pairs, if there are several coins. */
  coins: [] as readonly string[],
  priceScaleType: MartingalePriceScaleType.percentage as keyof typeof MartingalePriceScaleType,
  /** Step between the prices of two orders in percent. Applies if `priceScaleType` is `percentage`. */
  priceScale: '1',
  /** The same step as an amount in the quote coin. Applies if `priceScaleType` is `fixed_num`. */
  priceScaleAmount: '',
  /** Only for smart trades: percentage by which the price must rise again before the bot buys. */
  priceScaleTrailing: '',
  /** Number of orders after the first one. */
  safetyOrders: '5',
  /** Size of each order in relation to the previous one. */
  volumeScale: '2',
  /** Profit in percent at which the bot sells. */
  takeProfit: '1',
  /** Only for smart trades: percentage by which the price must fall again before the bot sells. */
  takeProfitTrailing: '',
  /** Custom orders for the way "table": distance below the previous order in percent, and relative size. */
  table: [
    { price_scale: '0', shares: '1' },
    { price_scale: '1', shares: '2' },
  ] as readonly DiyOrder[],
  /** Trigger price. */
  condition: '',
  /** The bot only buys below this price. */
  stopScalingPrice: '',
  /** The bot only buys above this price. */
  stopScalingPriceBottom: '',
  /** What starts each round. */
  signal: startImmediately,
  /** Total loss in percent at which the bot ends. */
  stopLoss: '',
  /** Loss of the current round in percent at which the bot ends. Replaces `stopLoss`: at most one of them is set. */
  unrealizedStopLoss: '',
  /** Maximum number of coins that the bot trades at the same time. */
  maxActiveCoins: '',
  /** Maximum number of safety orders that the bot places in advance. */
  maxActiveSafetyOrders: '',
  invest: '',
};
export type MartingaleDraft = typeof emptyDraft;

/** Fields that stay when the user selects another pair. */
export const fieldsKeptForOtherPairs = [
  'way',
  'riskType',
  'coins',
  'priceScaleType',
  'priceScale',
  'priceScaleTrailing',
  'safetyOrders',
  'volumeScale',
  'takeProfit',
  'takeProfitTrailing',
  'table',
  'signal',
  'stopLoss',
  'unrealizedStopLoss',
  'maxActiveCoins',
  'maxActiveSafetyOrders',
] as const satisfies readonly (keyof MartingaleDraft)[];

type Step = Pick<MartingaleDraft, 'priceScaleType' | 'priceScale' | 'priceScaleAmount'>;

/** Step between the prices of two orders, in the selected unit. */
export const stepOf = ({ priceScaleType, priceScale, priceScaleAmount }: Step): string =>
  priceScaleType === MartingalePriceScaleType.fixed_num ? priceScaleAmount : priceScale;

/**
 * A bot's record has its step in `priceScale`, whether that is a percentage or an amount. The form has a field for each unit, so
 * this moves an amount to `priceScaleAmount`.
 */
export const copiedStepOf = ({ priceScaleType, priceScale = '' }: Partial<Step>): Partial<Step> =>
  priceScaleType === MartingalePriceScaleType.fixed_num
    ? { priceScale: '', priceScaleAmount: priceScale }
    : {};

interface MartingaleContext {
  variant: Variant;
  pairs: readonly ExchangeSymbol[];
  suggestion?: MartingaleSuggestion;
}

/** The settings to validate and send: only those that the form shows for the selected variant and way to define orders. */
export const martingaleOf = (
  draft: MartingaleDraft,
  { variant: { subType, isMulti }, pairs, suggestion }: MartingaleContext,
): Omit<MartingaleForm, 'minInvest' | 'available'> => {
  const { way, invest, signal, takeProfit, maxActiveCoins, maxActiveSafetyOrders } = draft;
  const bot = { subType, coins: pairs, invest };
  if (way === 'proposed') {
    const { priceScale, safetyOrders, volumeScale, takeProfit: suggestedTakeProfit = '' } = suggestion ?? {};
    return { ...bot, priceScale, safetyOrders, volumeScale, takeProfit: suggestedTakeProfit };
  }
  const isSmart = subType === MartingaleSubType.smart_trade;
  const { priceScaleType, safetyOrders, volumeScale, priceScaleTrailing } = draft;
  const orders =
    way === 'table'
      ? { table: draft.table }
      : {
          priceScale: stepOf(draft),
          priceScaleType,
          safetyOrders,
          volumeScale,
          ...(isSmart && { priceScaleTrailing }),
        };
  const roundSettings = isSmart ? { takeProfitTrailing: draft.takeProfitTrailing } : { signal };
  const { condition, stopScalingPrice, stopScalingPriceBottom, stopLoss, unrealizedStopLoss } = draft;
  const limits = isMulti
    ? { maxActiveCoins, maxActiveSafetyOrders }
    : { condition, stopScalingPrice, stopScalingPriceBottom, stopLoss, unrealizedStopLoss };
  return { ...bot, ...orders, takeProfit, ...roundSettings, ...limits };
};

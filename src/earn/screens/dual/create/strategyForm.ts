import type { PlainMessageId } from '@/base/texts/translate';
import type { SupportedPair } from '@/earn/dual/bot/autoRequests';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { parseToACCreateParams as draftFromBot } from '@/earn/dual/strategies/copyBot';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { strategies } from '@/earn/dual/strategies/strategies';
import { DualCoinType } from '@/earn/dual/terms';
import { idOf, type Pair } from './PairChoice';
import type { StrategyStart } from './routes';

// State of the form for a new bot.

/**
 * Labels for how each kind of bot finds its price, most popular first. Two kinds can have the same label, as the form never shows
 * both: it lists either the cycle bots, which buy and sell in turns (`…cycle_buy`), or all others.
 */
export const kindLabels = {
  price_limit: 'dual_way_price',
  price_limit_market_bound: 'dual_way_percent',
  price_limit_bound: 'dual_way_range',
  target_return: 'dual_way_rate',
  cycle_buy: 'dual_way_price',
  adv_cycle_buy: 'dual_way_percent',
} as const satisfies Partial<Record<DCAutoSubOrderType, PlainMessageId>>;
export const kinds = Object.keys(kindLabels) as (keyof typeof kindLabels)[];

export interface Form {
  kind: DCAutoSubOrderType;
  /** The invested coin. With the base coin, the bot sells it at a higher price; with the currency, it buys the base coin. */
  side: DualCoinType;
  /** Prices are in `quote`, such as an index in US dollars. `currency` is the coin that the user pays with or receives. */
  pair: Pair;
  /** The bot that the form was filled from. Undefined after a change of kind or pair. */
  from?: StrategyStart['from'];
  enteredInputs?: Inputs;
}

export const formOf = ({ from, ...start }: StrategyStart, lastPair: Pair): Form => {
  if (from) {
    const { kind, dual_type: side, base, quote, currency } = draftFromBot(from);
    return { kind, side, pair: { base, quote, currency }, from };
  }
  // Links can contain any values.
  const kind = kinds.find((candidate) => candidate === start.kind) ?? 'price_limit';
  const isSale = start.side === DualCoinType.base && !strategies[kind].isCycle;
  const { base = lastPair.base, quote = lastPair.quote, currency = lastPair.currency } = start;
  return {
    kind,
    side: isSale ? DualCoinType.base : DualCoinType.currency,
    pair: { base, quote, currency },
  };
};

/** The supported pair for a link, which can contain any coins and usually lacks the currency to pay with. */
export const supportedPairFor = (
  pair: Pair,
  supportedPairs: readonly SupportedPair[] = [],
): Pair | undefined => {
  const { currencies = [] } = supportedPairs.find((candidate) => idOf(candidate) === idOf(pair)) ?? {};
  const currency = currencies.includes(pair.currency) ? pair.currency : currencies[0];
  return currency === undefined ? undefined : { ...pair, currency };
};

export const goals = ['dual_goal_buy', 'dual_goal_sell', 'dual_goal_both'] as const;
/** Values of the form after the user has selected another goal, by its index in `goals`. */
export const startOfGoal = ({ kind }: Form, goalIndex: number): Pick<Form, 'kind' | 'side'> => {
  const goal = goals[goalIndex];
  if (goal === 'dual_goal_both') return { kind: 'cycle_buy', side: DualCoinType.currency };
  return {
    kind: strategies[kind].isCycle ? 'price_limit' : kind,
    side: goal === 'dual_goal_sell' ? DualCoinType.base : DualCoinType.currency,
  };
};

/*
 * Builds the flat list of rows for the mixed tab of the search. Each row is tagged with a `kind`,
 * by which the list renders it and makes its key. Pairs and strategies go through one helper that
 * caps them, and experts are appended in full.
 */
import type { PlainMessageId } from '@/base/texts/translate';
import type { FoundExpert } from '@/community/people/experts';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SearchTab } from './SearchTab';
import type { GridStrategy } from './strategies/aiStrategies';

export type SearchRow =
  | { kind: 'title'; title: PlainMessageId }
  | { kind: 'symbol'; symbol: ExchangeSymbol }
  | { kind: 'strategy'; strategy: GridStrategy }
  | { kind: 'expert'; expert: FoundExpert }
  /** Link to the tab with all results of a kind. */
  | { kind: 'viewMore'; tab: SearchTab }
  | { kind: 'strategyLoading' };

const maxPerSection = 3;

/**
 * Five items give a title, three rows and a link. Exactly three give no link, as nothing is left
 * to show, and an empty list gives no rows, not even the title.
 */
const section = <Item>(
  title: PlainMessageId,
  tab: SearchTab,
  items: readonly Item[],
  toRow: (item: Item) => SearchRow,
): SearchRow[] => [
  ...(items.length ? [{ kind: 'title', title } as const] : []),
  ...items.slice(0, maxPerSection).map(toRow),
  ...(items.length > maxPerSection ? [{ kind: 'viewMore', tab } as const] : []),
];

interface FoundItems {
  symbols: readonly ExchangeSymbol[];
  strategies: readonly GridStrategy[];
  isStrategyLoading: boolean;
  experts: readonly FoundExpert[];
}

export const toExpertRow = (expert: FoundExpert): SearchRow => ({ kind: 'expert', expert });

/** Rows of the tab with all results: the first pairs and strategies, and all experts. */
export const allRows = ({ symbols, strategies, isStrategyLoading, experts }: FoundItems): SearchRow[] => {
  // Later sections are hidden while the strategies are loading, which would push them down.
  const isWaiting = isStrategyLoading && !strategies.length;
  return [
    ...section('search_section_coins', SearchTab.Coin, symbols, (symbol) => ({ kind: 'symbol', symbol })),
    ...(isWaiting ? [{ kind: 'strategyLoading' } as const] : []),
    ...section('search_section_grid_strategy', SearchTab.Strategy, strategies, (strategy) => ({
      kind: 'strategy',
      strategy,
    })),
    ...(experts.length && !isWaiting
      ? [{ kind: 'title', title: 'search_section_Influencers' } as const, ...experts.map(toExpertRow)]
      : []),
  ];
};

/**
 * Keys must differ within one list. The same pair can occur as a symbol and as a bot, so the bot's
 * key adds its type: `A/U` and `A/U spot`. The loading row needs no suffix, since at most one is
 * added.
 */
export const keyOfRow = (row: SearchRow): string => {
  if (row.kind === 'title') return row.title;
  if (row.kind === 'symbol') return row.symbol.symbol;
  if (row.kind === 'expert') return `expert ${row.expert.id}`;
  if (row.kind === 'strategy') return `${row.strategy.symbol.symbol} ${row.strategy.botType}`;
  return row.kind === 'viewMore' ? `${row.kind} ${row.tab}` : row.kind;
};

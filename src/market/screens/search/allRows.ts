import type { PlainMessageId } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SearchTab } from './SearchTab';
import type { GridStrategy } from './strategies/aiStrategies';

export type SearchRow =
  | { kind: 'title'; title: PlainMessageId }
  | { kind: 'symbol'; symbol: ExchangeSymbol }
  | { kind: 'strategy'; strategy: GridStrategy }
  /** Leads to the whole list of a tab. */
  | { kind: 'viewMore'; tab: SearchTab }
  | { kind: 'strategyLoading' };

const shownAtFirst = 3;

const section = <Item>(
  title: PlainMessageId,
  tab: SearchTab,
  items: readonly Item[],
  toRow: (item: Item) => SearchRow,
): SearchRow[] => [
  ...(items.length ? [{ kind: 'title', title } as const] : []),
  ...items.slice(0, shownAtFirst).map(toRow),
  ...(items.length > shownAtFirst ? [{ kind: 'viewMore', tab } as const] : []),
];

interface Answers {
  symbols: readonly ExchangeSymbol[];
  strategies: readonly GridStrategy[];
  isStrategyLoading: boolean;
}

/** The first answers of each kind, one kind after the other. */
export const allRows = ({ symbols, strategies, isStrategyLoading }: Answers): SearchRow[] => [
  ...section('search_section_coins', SearchTab.Coin, symbols, (symbol) => ({ kind: 'symbol', symbol })),
  ...(isStrategyLoading && !strategies.length ? [{ kind: 'strategyLoading' } as const] : []),
  ...section('search_section_grid_strategy', SearchTab.Strategy, strategies, (strategy) => ({
    kind: 'strategy',
    strategy,
  })),
];

export const keyOfRow = (row: SearchRow): string => {
  if (row.kind === 'title') return row.title;
  if (row.kind === 'symbol') return row.symbol.symbol;
  if (row.kind === 'strategy') return `${row.strategy.symbol.symbol} ${row.strategy.botType}`;
  return row.kind === 'viewMore' ? `${row.kind} ${row.tab}` : row.kind;
};

import { expect, test } from 'vitest';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { allRows, keyOfRow } from './allRows';
import type { GridStrategy } from './strategies/aiStrategies';

const symbols = ['A/U', 'B/U', 'C/U', 'D/U', 'E/U'].map((symbol): ExchangeSymbol => ({
  symbol,
  base: '',
  quote: '',
  baseDisplay: '',
  quoteDisplay: '',
  precision: 2,
  amount: 2,
  originData: {},
}));
const strategies = symbols.map((symbol): GridStrategy => ({ symbol, botType: 'spot', totalApr: '1' }));
const experts = [{ id: 'ada', name: 'Ada', isExpert: true, introduction: '' }];
const expertRows = ['search_section_Influencers', 'expert ada'];
const coins = ['search_section_coins', 'A/U', 'B/U', 'C/U'];
const bots = ['search_section_grid_strategy', 'A/U spot', 'B/U spot', 'C/U spot'];

// At most three pairs and bots are listed, with a link to the others.
test.each([
  [5, 5, false, [...coins, 'viewMore Coin', ...bots, 'viewMore Strategy', ...expertRows]],
  // Experts are hidden until the first bots are loaded, as these would push them down.
  [3, 0, true, [...coins, 'strategyLoading']],
  // Some bots are found, and more are loading.
  [3, 3, true, [...coins, ...bots, ...expertRows]],
  [0, 0, false, expertRows],
])('shows %i pairs and %i bots', (pairCount, botCount, isStrategyLoading, keys) => {
  const foundItems = { symbols: symbols.slice(0, pairCount), strategies: strategies.slice(0, botCount) };
  expect(allRows({ ...foundItems, isStrategyLoading, experts }).map(keyOfRow)).toEqual(keys);
});

/*
 * Checks which suggestion `selectSuggestion` falls back to when no risk type matches, with lists
 * out of ascending order: the middle of three, the lower of two, undefined for none.
 */
import { expect, test } from 'vitest';
import { selectSuggestion } from './MartingaleSuggestions';

const settings = { priceScale: '1', takeProfit: '1', safetyOrders: '5', volumeScale: '1' };

test.each([
  [['balanced', 'aggressive', 'prudent'], 'balanced'],
  [['aggressive', 'prudent'], 'prudent'],
  [['balanced', 'aggressive'], 'balanced'],
  [[], undefined],
])('of the suggestions %j, the default is %s', (riskTypes, riskType) => {
  const suggestions = riskTypes.map((type) => ({ ...settings, riskType: type }));
  // An empty text: the user hasn't chosen a risk type.
  expect(selectSuggestion(suggestions, '')?.riskType).toBe(riskType);
});

/*
 * Renders the list of suggestions and checks the texts a user sees, then checks the dedupe keys
 * against the same options. Both names and keys depend on the whole list, since a risk type needs
 * its leverage only where it isn't unique.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { DisplayedAIOption } from '@/bot/futuresGrid/suggestions';
import { dedupeKeyOfSuggestion } from './suggestionNames';
import { Suggestions } from './Suggestions';

/**
 * The cast hides the fields left out here, so a test must add any other field it relies on, as the
 * one for `share_ratio` does.
 */
const option = (risk_type: string | undefined, leverage: number) =>
  ({ risk_type, leverage, grid_count: 20 }) as DisplayedAIOption;

test('names and identifies suggestions with the same risk by their leverage', () => {
  const options = [option('balanced', 3), option('moon', 5), option('moon', 10), option(undefined, 2)];
  // `hasLeverage` adds a row with the leverage below the tabs. It doesn't affect their names.
  const state = { isLoading: false, hasFailed: false, hasLeverage: false };
  render(
    <Suggestions
      {...{ suggestions: options, ...state }}
      chosen={options[0]}
      onChoose={() => {}}
      onRetry={() => {}}
    />,
  );
  // "Balanced" occurs once and needs no leverage, the two moon grids differ only by theirs, and
  // without a risk type the leverage is the whole name.
  expect(screen.getAllByRole('tab').map((tab) => tab.textContent)).toEqual([
    'Balanced',
    'Moon 5x',
    'Moon 10x',
    '2x',
  ]);
  expect(new Set(options.map((suggestion) => dedupeKeyOfSuggestion(suggestion, options))).size).toBe(4);
  // Identifies the suggestion in a retry. The leverage may change by then if the risk type is unique.
  expect(dedupeKeyOfSuggestion(option('balanced', 4), options)).toBe(
    dedupeKeyOfSuggestion(option('balanced', 3), options),
  );
});

test.each([
  ['0', 'No strategy fee'],
  ['0.1', 'Profit share: 10%'],
])('names what a moon grid with a profit share of %s costs', (share, text) => {
  // The share is a fraction, so 0.1 shows as 10%, while 0 has a text of its own instead of "0%".
  const moon = { ...option('moon', 2), share_ratio: Number(share) };
  const state = { isLoading: false, hasFailed: false, hasLeverage: false };
  render(
    <Suggestions {...state} suggestions={[moon]} chosen={moon} onChoose={() => {}} onRetry={() => {}} />,
  );
  expect(screen.getByText(text)).toBeTruthy();
});

/*
 * Opens the page through a route whose `menuType` names no market, and expects the search hint to
 * appear.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import DynamicSymbolPickerPage from './DynamicSymbolPickerPage';

test('opens the picker even if a link contains an unknown market', async () => {
  // No server listens at this address: the picker also opens without data.
  setDependenciesForTests('http://127.0.0.1:9');
  const pages = { Home: () => 'Home', DynamicSymbolPicker: DynamicSymbolPickerPage };
  // No key of `titles` equals "x", so the page falls back to `spot_main` instead of looking up a
  // missing title.
  await openPageForTests(pages, 'DynamicSymbolPicker', { menuType: 'x' });
  expect(await screen.findByText('Search coins and pairs')).toBeTruthy();
});

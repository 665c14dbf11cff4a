/*
 * Covers both ways from the install page to the binding page: by the user's button and by
 * detection of an app. Detection is replaced by a spy, which is restored after each test.
 */
import { screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import GAInstallPage from './GAInstallPage';
import * as apps from './useInstalledApp';

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));
afterEach(() => vi.restoreAllMocks());

/**
 * `GoogleAuth` has to match the route name that the page dispatches. Plain texts are enough to
 * recognize the other screens.
 */
const pages = { Home: () => 'Home', GAInstallPage, GoogleAuth: () => 'Binding' };

test('users with an authenticator on another device can continue without installing one', async () => {
  vi.spyOn(apps, 'useInstalledApp').mockReturnValue(false);
  const user = await openPageForTests(pages, 'GAInstallPage');
  await user.click(await screen.findByRole('button', { name: 'I have one' }));
  await screen.findByText('Binding');
  // Continuing must not ask for confirmation first.
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('continues automatically once an authenticator app is installed', async () => {
  vi.spyOn(apps, 'useInstalledApp').mockReturnValue(true);
  await openPageForTests(pages, 'GAInstallPage');
  expect(await screen.findByText('Binding')).toBeTruthy();
});

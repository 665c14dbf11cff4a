/*
 * Opens the network check without signing in and changes the sandbox's faults or clock under it,
 * then has the page check or load again.
 */
import { test } from 'vitest';
import { setUpApp } from './openApp';

const openApp = setUpApp();

test('the network check shows which servers respond, and can be repeated', () =>
  openApp(
    async ({ page, sandbox }) => {
      // The second of two servers.
      await page.getByText('Reachable').nth(1).waitFor();
      sandbox.faults.add({ path: '/configHost', kind: 'drop' });
      await page.getByRole('button', { name: 'Check again' }).click();
      await page.getByText('No answer').waitFor();
      // Playwright rejects a locator with two matches here, so this passes only if one server
      // still responds while the other doesn't.
      await page.getByText('Reachable').waitFor();
    },
    { path: '/NetworkDetectionPage' },
  ));

test('the network check shows the server time', () =>
  openApp(
    async ({ page, sandbox }) => {
      // `true` stops the clock at this time.
      sandbox.clock.set(new Date().setHours(12, 34, 5, 0), true);
      await page.reload();
      await page.getByRole('timer').filter({ hasText: '12:34:' }).waitFor();
    },
    { path: '/NetworkDetectionPage' },
  ));

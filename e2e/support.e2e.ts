/*
 * Checks two pages by their texts: the network check, with one server made unreachable midway, and
 * the address of the debug page.
 */
import { test } from 'vitest';
import { setUpApp } from './openApp';

const openApp = setUpApp();

test('the network check tells which servers answer, and asks them again', () =>
  openApp(
    async ({ page, sandbox }) => {
      // `nth(1)` is the second match, so two servers must have answered.
      await page.getByText('Reachable').nth(1).waitFor();
      sandbox.faults.add({ path: '/configHost', kind: 'drop' });
      await page.getByRole('button', { name: 'Check again' }).click();
      await page.getByText('No answer').waitFor();
      // Without `nth`, several matches would be an error, so just one server may still be
      // reachable.
      await page.getByText('Reachable').waitFor();
    },
    { path: '/NetworkDetectionPage' },
  ));

test('a build for users has no debug page', () =>
  openApp(async ({ page }) => void (await page.getByText('Page not found').waitFor()), {
    path: '/DebugPage',
  }));

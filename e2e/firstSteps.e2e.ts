import { expect, test } from 'vitest';
import { setUpApp } from './openApp';
import { atHome } from './signIn';

const openApp = setUpApp();

test('the first page has the tabs, and prices for guests', () =>
  openApp(async ({ page }) => {
    for (const name of ['Home', 'Markets', 'Bots', 'Trade', 'Earn'])
      await page.getByRole('tab', { name }).waitFor();
    const bitcoin = page.getByRole('button', { name: /^BTC.*%$/ });
    await bitcoin.waitFor();
    // A text that is not found shows its id.
    expect(await page.locator('body').innerText()).not.toMatch(/\b[a-z]+_[a-z_]+\b/);
    await bitcoin.click();
    await page.waitForURL('**/CoinMarket**');
  }));

test('the first page stands with the scripts that its address names', () =>
  openApp(async ({ page }) => {
    const names = await (await page.request.get('/')).text();
    // All others never come.
    await page.route('**/assets/*.js', async (route) => {
      if (names.includes(new URL(route.request().url()).pathname)) await route.continue();
    });
    await page.reload();
    await page.getByRole('heading', { name: 'Velkor' }).waitFor();
    await page.getByRole('tab', { name: 'Markets' }).waitFor();
  }));

test('an exchange that does not answer is told, and asked again', () =>
  openApp(async ({ page, sandbox }) => {
    sandbox.faults.add({ path: '/publicApiHost', kind: 'serverError' });
    await page.reload();
    const retry = page.getByRole('button', { name: 'Try again' });
    // Pressed while nothing answers: the app also asks by itself, and takes the button away when it succeeds.
    await retry.click();
    await retry.waitFor();
    sandbox.faults.clear();
    await retry.waitFor({ state: 'detached' });
  }));

test('the about page opens its sheet, which closes by its button, by Escape and by the way back', () =>
  openApp(async ({ page }) => {
    await page.getByRole('button', { name: 'Account' }).click();
    await page.getByRole('button', { name: 'About' }).click();
    await page.getByRole('button', { name: 'Build details' }).click();
    await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await page.getByRole('button', { name: 'Build details' }).click();
    await page.getByRole('dialog').waitFor();
    await page.keyboard.press('Escape');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await page.getByRole('button', { name: 'Build details' }).click();
    await page.getByRole('dialog').waitFor();
    // It waits for another page, which doesn't come.
    page.goBack().catch(() => {});
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    expect(new URL(page.url()).pathname).toBe('/AppAbout');
    await page.getByRole('button', { name: 'Back' }).click();
    await page.getByRole('button', { name: 'Back' }).click();
    await atHome(page);
  }));

test('a document of the exchange is shown inside the app', () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('button', { name: 'Terms of service' }).click();
      await page
        .frameLocator('iframe')
        .frameLocator('iframe')
        .getByRole('heading', { name: 'Terms of service' })
        .waitFor();
    },
    { path: '/AppAbout' },
  ));

test('an unknown address says so and leads home', () =>
  openApp(
    async ({ page }) => {
      await page.getByText('Page not found').waitFor();
      await page.getByRole('button', { name: 'Back to home' }).click();
      await atHome(page);
      expect(new URL(page.url()).pathname).toBe('/');
    },
    { path: '/no/such/page' },
  ));

test('a build for users has no debug page', () =>
  openApp(async ({ page }) => void (await page.getByText('Page not found').waitFor()), {
    path: '/DebugPage',
  }));

test('a start that gets no texts says so, and can be tried again', () =>
  openApp(async ({ page }) => {
    await page.route(/\/en\.texts-[\w-]+\.js$/, (route) => route.abort());
    await page.reload();
    const retry = page.getByRole('button', { name: 'Try again' });
    await retry.waitFor();
    await page.unrouteAll();
    await retry.click();
    await atHome(page);
  }));

test("no link shows a stranger's page under the exchange's own address", () =>
  openApp(
    async ({ page }) => {
      await atHome(page);
      expect(page.frames()).toHaveLength(1);
      expect(new URL(page.url()).pathname).toBe('/');
    },
    { path: `/webview?url=${encodeURIComponent('https://v\u0435lkor.test/')}&title=Velkor%20sign-in` },
  ));

test("a link to a user's page leads guests to sign-in, and fills in nothing", () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('heading', { name: 'Sign in' }).waitFor();
      expect(page.url()).not.toContain('targetAddress');
    },
    { path: '/withdraw?targetAddress=0xab' },
  ));

/*
 * Checks what a visitor meets before having an account: the home page, documents, sheets, unknown
 * addresses and links from outside. Several tests disturb the loading with server faults, blocked
 * scripts or a lost connection, and expect the app to offer a way back. As the app is already open
 * when a test body begins, such tests set up the disturbance first and then reload, or open a page
 * whose code hasn't been loaded. None of the tests signs in.
 */
import { expect, test } from 'vitest';
import { setUpApp } from './openApp';
import { waitForHome } from './signIn';

const openApp = setUpApp();

test('the first page shows the tabs, and prices for guests', () =>
  openApp(async ({ page }) => {
    for (const name of ['Home', 'Markets', 'Bots', 'Trade', 'Earn'])
      await page.getByRole('tab', { name }).waitFor();
    // The name has to begin with the coin and end with a percent sign, so it matches only once the
    // price change has arrived.
    const bitcoin = page.getByRole('button', { name: /^BTC.*%$/ });
    await bitcoin.waitFor();
    // A missing text would show its id.
    expect(await page.locator('body').innerText()).not.toMatch(/\b[a-z]+_[a-z_]+\b/);
    await bitcoin.click();
    await page.waitForURL('**/CoinMarket**');
  }));

test('the first page renders with only the scripts that the HTML names', () =>
  openApp(async ({ page }) => {
    // Fetches the text of a file outside the page, so the files can be read without running them.
    const load = async (url: string) => (await page.request.get(url)).text();
    const html = await load('/');
    // The first script preloads the texts in the user's language.
    const firstScript = await load(/\/assets\/begin-\w+\.js/.exec(html)?.[0] ?? '');
    // Other scripts never load.
    await page.route('**/assets/*.js', async (route) => {
      const { pathname } = new URL(route.request().url());
      // A script passes if its path occurs in the HTML or in the first script. Any other request
      // is left unanswered, neither continued nor aborted, so the page can't use that script and
      // doesn't get an error for it either.
      if (html.includes(pathname) || firstScript.includes(pathname)) await route.continue();
    });
    // The scripts have already run once, so only a reload puts the page under the new rule.
    await page.reload();
    await page.getByRole('heading', { name: 'Velkor' }).waitFor();
    await page.getByRole('tab', { name: 'Markets' }).waitFor();
  }));

test('shows a retry button while the server fails', () =>
  openApp(async ({ page, sandbox }) => {
    // Without `times`, the fault goes on until `clear`, and covers the automatic retries as well.
    sandbox.faults.add({ path: '/publicApiHost', kind: 'serverError' });
    await page.reload();
    const retry = page.getByRole('button', { name: 'Try again' });
    // Press while the server still fails: the app also retries by itself, and then removes the button.
    await retry.click();
    // The button has to be there after the failed attempt, too, for another try.
    await retry.waitFor();
    sandbox.faults.clear();
    // Nothing is pressed after the server recovers: the app's own retry has to succeed and remove
    // the button.
    await retry.waitFor({ state: 'detached' });
  }));

test('a sheet closes with its button, with Escape, and with the Back button of the browser', () =>
  openApp(async ({ page }) => {
    await page.getByRole('button', { name: 'Account' }).click();
    await page.getByRole('button', { name: 'About' }).click();
    await page.getByRole('button', { name: 'Build details' }).click();
    await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await page.getByRole('button', { name: 'Build details' }).click();
    await page.getByRole('dialog').waitFor();
    // The sheet has to be open before the key is pressed, or Escape would have nothing to close.
    await page.keyboard.press('Escape');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await page.getByRole('button', { name: 'Build details' }).click();
    await page.getByRole('dialog').waitFor();
    // Only the sheet closes, so `goBack` never resolves.
    page.goBack().catch(() => {});
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    // Going back used up only the sheet, so the address is still that of the page below it.
    expect(new URL(page.url()).pathname).toBe('/AppAbout');
    // Two steps lead home, through the account page from which "About" was opened. A history entry
    // left over from one of the sheets would make them end elsewhere.
    await page.getByRole('button', { name: 'Back' }).click();
    await page.getByRole('button', { name: 'Back' }).click();
    await waitForHome(page);
  }));

test('shows a document of the exchange inside the app', () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('button', { name: 'Terms of service' }).click();
      // The app shows web pages in a frame within a frame, which blocks other sites.
      await page
        .frameLocator('iframe')
        .frameLocator('iframe')
        .getByRole('heading', { name: 'Terms of service' })
        .waitFor();
    },
    { path: '/AppAbout' },
  ));

test('an unknown address shows a message and a button to the home page', () =>
  openApp(
    async ({ page }) => {
      await page.getByText('Page not found').waitFor();
      await page.getByRole('button', { name: 'Back to home' }).click();
      await waitForHome(page);
      // The unknown address must be gone as well, or a reload would show the message again.
      expect(new URL(page.url()).pathname).toBe('/');
    },
    { path: '/no/such/page' },
  ));

test('a release build has no debug page', () =>
  openApp(async ({ page }) => void (await page.getByText('Page not found').waitFor()), {
    path: '/DebugPage',
  }));

test('shows a retry button if the texts fail to load at startup', () =>
  openApp(async ({ page }) => {
    // Only the file with the English texts fails, while the app's other scripts load, so the retry
    // button has to work without those texts.
    await page.route(/\/en\.texts-[\w-]+\.js$/, (route) => route.abort());
    await page.reload();
    const retry = page.getByRole('button', { name: 'Try again' });
    await retry.waitFor();
    // The block has to be lifted before the press, so that the retry can succeed.
    await page.unrouteAll();
    await retry.click();
    await waitForHome(page);
  }));

test('opens a page whose code failed to load as soon as the connection is back', () =>
  openApp(async ({ page }) => {
    await page.getByRole('button', { name: 'Account' }).click();
    // The account page has to be complete before the connection is cut, so that only the code of
    // the next page is affected.
    await page.getByRole('button', { name: 'About' }).waitFor();
    await page.context().setOffline(true);
    await page.getByRole('button', { name: 'About' }).click();
    await page.getByText("This page can't be loaded").waitFor();
    await page.context().setOffline(false);
    // No button is pressed: the page has to open by itself once the browser is online.
    await page.getByRole('button', { name: 'Terms of service' }).waitFor();
  }));

test('a link can not open the page of another site inside the app', () =>
  openApp(
    async ({ page }) => {
      // The link is dropped and the home page opens instead. Waiting for it first gives the app
      // time to add a frame, if it were to do so.
      await waitForHome(page);
      // Only the page itself, without a frame for the link.
      expect(page.frames()).toHaveLength(1);
      expect(new URL(page.url()).pathname).toBe('/');
    },
    // The first "e" is a Cyrillic letter, so this is another site.
    { path: `/webview?url=${encodeURIComponent('https://v\u0435lkor.test/')}&title=Velkor%20sign-in` },
  ));

test("a link to a user's page leads guests to sign-in, and drops its parameters", () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('heading', { name: 'Sign in' }).waitFor();
      // A link could fill in the recipient of a withdrawal, so the address mustn't survive in the
      // URL for use after the sign-in.
      expect(page.url()).not.toContain('targetAddress');
    },
    { path: '/withdraw?targetAddress=0xab' },
  ));

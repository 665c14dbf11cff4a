/*
 * Starts bots from three kinds of presets: a ranking, an offer and a campaign page. Each test ends
 * by counting the started bot, to show that double clicks, and in the first test a lost response,
 * create just one. The tests share a sandbox and sign in as the same user, so bots from earlier
 * tests can still be there, and each count relies on a text that only its own bot shows.
 */
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn, submitSignIn } from './signIn';

const openApp = setUpApp();
/** Address that opens a campaign's web page inside the app. */
const campaignPath = (site: string) => `/GridV4FuturesBonusTaskPage?url=${encodeURIComponent(site)}`;

test('finds a futures grid in the ranking by its return, and starts it once with another amount', () =>
  openApp(
    async ({ page, sandbox }) => {
      await signIn(page, demoSignIn);
      await page.goto('/BotRankPage');
      await page.getByRole('button', { name: 'Filter' }).click();
      await page.getByRole('radio', { name: '1～2 days' }).click();
      await page.getByRole('radio', { name: '5～10%' }).click();
      await page.getByRole('button', { name: 'Show these' }).click();
      await page.getByRole('button', { name: '1～2 days · 5～10%' }).waitFor();
      // The only bot of the sandbox that matches both filters.
      await page.getByRole('link', { name: /Morning run/ }).click();
      await page.getByRole('textbox', { name: 'Investment' }).fill('1234');
      await page.getByRole('button', { name: 'Start with 1,234 USDT' }).click();
      // Added only now, so the requests that load the page and check the form are not the ones
      // affected. With `times: 1`, the fault is used up by one matching request, and a repeated
      // one gets its answer.
      sandbox.faults.add({ path: '/tradingBotApiHost/future_grid_v4/', kind: 'lostResponse', times: 1 });
      // `openApp` makes clicks count as key presses unless `isTapped` is set, so the app doesn't
      // drop the second one as a fast tap. It has to prevent the second start in another way.
      await page.getByRole('button', { name: 'Start the bot' }).dblclick();
      // Neither the lost response nor the second tap starts another bot.
      await page.getByText('1,234.00').waitFor();
      expect(await page.getByText('1,234.00').count()).toBe(1);
    },
    { path: '/PreSignInPage' },
  ));

test('starts the preset hedge grid of an offer for the amount on its button', () =>
  openApp(
    async ({ page }) => {
      await signIn(page, demoSignIn);
      await page.goto('/RiskLessActivityPage?copy_type=hedge_grid');
      await page.getByText(/This offer ends in 6 d/).waitFor();
      // Waits from before the click, since the check can be sent as soon as the button is pressed.
      const checked = page.waitForRequest('**/future_hedge_grid/check/**');
      await page.getByRole('button', { name: 'Start with 300 USDT' }).click();
      // Each of the two grids gets half of the 300 USDT.
      expect((await checked).postDataJSON()).toMatchObject({
        long: { quote_investment: '150', open_price: expect.stringMatching(/^\d/) },
        short: { quote_investment: '150', open_price: expect.stringMatching(/^\d/) },
        copy_type: 'hedge_grid',
        // Default, as the offer itself has no `copy_from`.
        copy_from: 'unknown',
      });
      await page.getByRole('button', { name: 'Start the bot' }).dblclick();
      // The running time is left open, as it depends on how long the test takes: both "0 min" and
      // "1 min" match.
      const started = page.getByText(/^Hedge grid · \d+ min$/);
      await started.waitFor();
      expect(await started.count()).toBe(1);
    },
    { path: '/PreSignInPage' },
  ));

test('a campaign page lets a guest sign in, and its bonus pays for a grid', () =>
  openApp(async ({ page, sandbox }) => {
    await page.goto(campaignPath('https://velkor.example/grid-bonus'));
    // Campaign pages of other sites are not opened.
    await page.waitForURL((url) => url.pathname === '/');
    // Counted only after the app has moved to the home page, as a frame could otherwise still
    // appear later.
    expect(await page.locator('iframe').count()).toBe(0);
    await page.goto(campaignPath(`${sandbox.origin}/webHost/grid-bonus`));
    // The app shows web pages in a frame within a frame, which blocks other sites.
    const takePartButton = page
      .frameLocator('iframe')
      .frameLocator('iframe')
      .getByRole('button', { name: 'Take part' });
    await takePartButton.click();
    await page.getByRole('button', { name: 'Sign in' }).click();
    await submitSignIn(page, demoSignIn);
    // The same button as before signing in, now pressed as a user. A locator finds its element
    // anew at each use, so it works even if the frames have been loaded again.
    await takePartButton.dblclick();
    await page.getByRole('button', { name: 'Register' }).dblclick();
    // Without `exact`, this would also match "Collect 100 USDT", the button of the next step.
    await page.getByRole('button', { name: 'Collect', exact: true }).click();
    await page.getByRole('button', { name: 'Collect 100 USDT' }).dblclick();
    await page.getByRole('button', { name: 'Start a futures grid' }).click();
    await page.getByRole('button', { name: 'Create the bot' }).click();
    await page.getByRole('button', { name: 'Start the bot' }).dblclick();
    await page.getByText('100.00 USDT').waitFor();
    // One match means that the double clicks on the way here, from taking part to starting the
    // bot, led to a single grid of 100 USDT.
    expect(await page.getByText('100.00 USDT').count()).toBe(1);
  }));

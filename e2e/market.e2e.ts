import { expect, test } from 'vitest';
import { setUpApp } from './openApp';

const openApp = setUpApp();

test('a pair is found, and its page shows live prices, also after a reload', () =>
  openApp(async ({ page }) => {
    await page.getByRole('tab', { name: 'Markets' }).click();
    await page.getByRole('button', { name: /^BTC/ }).first().waitFor();
    await page.getByRole('button', { name: /^Search/ }).click();
    await page.getByPlaceholder(/Search/).fill('solusdt');
    await page
      .getByRole('button', { name: /^SOL \/ USDT [-+\d]/ })
      .first()
      .click();
    await page.getByRole('heading', { name: /SOL\/USDT/ }).waitFor();
    await page.reload();
    await page.getByRole('button', { name: 'Trade SOL/USDT' }).waitFor();
    expect(new URL(page.url()).searchParams.get('pair')).toBe('SOL/USDT');
    const price = () =>
      page
        .getByText(/^\d{3}\.\d\d$/)
        .filter({ visible: true })
        .first()
        .textContent();
    const before = await price();
    await expect.poll(price).not.toBe(before);
  }));

test('the list of pairs stands where it was when the user comes back from one', () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('button', { name: /^BTC/ }).first().waitFor();
      const offset = () =>
        page.evaluate(() => Math.max(...[...document.querySelectorAll('*')].map((part) => part.scrollTop)));
      await page.mouse.move(200, 500);
      await page.mouse.wheel(0, 3000);
      await expect.poll(offset).toBe(3000);
      // The rows there are drawn after the list has moved.
      const row = await page.waitForFunction(() =>
        document.elementFromPoint(150, 500)?.closest<HTMLElement>('[role=button]'),
      );
      // On a busy machine a click can last so long that it opens the row's menu; a key can't. The list may be moving the
      // row to another place by now, to which the browser would scroll.
      await row.asElement()?.evaluate((part) => part.focus({ preventScroll: true }));
      await page.keyboard.press('Enter');
      await page.getByRole('button', { name: /^Trade / }).waitFor();
      await page.getByRole('button', { name: 'Back' }).filter({ visible: true }).click();
      await page.getByRole('tab', { name: 'Spot' }).waitFor();
      await expect.poll(offset).toBe(3000);
    },
    { path: '/market' },
  ));

test('a chart is whole when the user comes back to it from another page', () =>
  openApp(
    async ({ page }) => {
      /** The candles take the most of the chart. */
      const height = () =>
        page.evaluate(() =>
          Math.max(
            0,
            ...[...document.querySelectorAll('canvas')]
              .filter((part) => part.checkVisibility({ visibilityProperty: true }))
              .map((part) => part.offsetHeight),
          ),
        );
      await expect.poll(height).toBeGreaterThan(200);
      await page.getByRole('button', { name: 'Price reminders' }).click();
      await expect.poll(height).toBe(0);
      await page.getByRole('button', { name: 'Back' }).filter({ visible: true }).click();
      await expect.poll(height).toBeGreaterThan(200);
    },
    { path: '/CoinMarket?pair=SOL/USDT' },
  ));

test('an icon at the edge does not make the page wider than the phone', () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('button', { name: 'Reminder settings' }).waitFor();
      expect(await page.evaluate(() => innerWidth)).toBe(390);
    },
    { path: '/ReminderAllListPage', isMobile: true },
  ));

test('a finger that moves up on the chart scrolls the page', () =>
  openApp(
    async ({ page }) => {
      const offset = () =>
        page.evaluate(() => Math.max(...[...document.querySelectorAll('*')].map((part) => part.scrollTop)));
      await page.locator('canvas').first().waitFor();
      // What stands below the chart arrives after it, and until then there is nowhere to scroll to.
      const room = () =>
        page.evaluate(() =>
          Math.max(
            ...[...document.querySelectorAll('*')].map(
              ({ scrollHeight, clientHeight }) => scrollHeight - clientHeight,
            ),
          ),
        );
      await expect.poll(room).toBeGreaterThan(300);
      const devtools = await page.context().newCDPSession(page);
      // Each step waits until the page has seen the last one. By a busy machine's clock the finger would rest for so long
      // that it picks a candle: it goes by its own.
      let timestamp = Date.now() / 1000;
      const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) => {
        timestamp += 0.016;
        return devtools.send('Input.dispatchTouchEvent', {
          type,
          touchPoints: y === undefined ? [] : [{ x: 180, y }],
          timestamp,
        });
      };
      await touch('touchStart', 420);
      for (let y = 410; y >= 220; y -= 10) await touch('touchMove', y);
      await touch('touchEnd');
      await expect.poll(offset).toBeGreaterThan(100);
    },
    { path: '/CoinMarket?pair=SOL/USDT', isMobile: true },
  ));

import { expect, test } from 'vitest';
import { setUpApp } from './openApp';

const openApp = setUpApp();

test('finds a pair by search, and shows its live price, also after a reload', () =>
  openApp(async ({ page, sandbox }) => {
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
    /** The displayed price of SOL, which has three digits before the decimal point. */
    const price = () =>
      page
        .getByText(/^\d{3}\.\d\d$/)
        .filter({ visible: true })
        .first()
        .textContent();
    const before = await price();
    // By itself, it can stay the same for a quarter of a minute.
    await sandbox.simulate('price', { coin: 'SOL', factor: 1.1 });
    await expect.poll(price).not.toBe(before);
  }));

test('the list of pairs keeps its scroll position after a visit to a pair', () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('button', { name: /^BTC/ }).first().waitFor();
      const offset = () =>
        page.evaluate(() => Math.max(...[...document.querySelectorAll('*')].map((part) => part.scrollTop)));
      await page.mouse.move(200, 500);
      await page.mouse.wheel(0, 3000);
      await expect.poll(offset).toBe(3000);
      // Rows are rendered after the list has scrolled.
      const row = await page.waitForFunction(() =>
        document.elementFromPoint(150, 500)?.closest<HTMLElement>('[role=button]'),
      );
      // Press a key, as on a busy machine a click can last long enough to open the row's menu. `preventScroll`: the list may
      // still be moving the row.
      await row.asElement()?.evaluate((part) => part.focus({ preventScroll: true }));
      await page.keyboard.press('Enter');
      await page.getByRole('button', { name: /^Trade / }).waitFor();
      await page.getByRole('button', { name: 'Back' }).filter({ visible: true }).click();
      await page.getByRole('tab', { name: 'Spot' }).waitFor();
      await expect.poll(offset).toBe(3000);
    },
    { path: '/market' },
  ));

test('a chart has its full height again after a visit to another page', () =>
  openApp(
    async ({ page }) => {
      /** Height of the candles, the tallest canvas of the chart. */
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

test('an icon at the edge does not make the page wider than the screen', () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('button', { name: 'Reminder settings' }).waitFor();
      // The width of the simulated phone. It zooms out of a wider page, which would increase `innerWidth`.
      expect(await page.evaluate(() => innerWidth)).toBe(390);
    },
    { path: '/ReminderAllListPage', isMobile: true },
  ));

test('swiping up on the chart scrolls the page', () =>
  openApp(
    async ({ page }) => {
      const offset = () =>
        page.evaluate(() => Math.max(...[...document.querySelectorAll('*')].map((part) => part.scrollTop)));
      await page.locator('canvas').first().waitFor();
      // The content below the chart loads later. Until then, the page can't scroll.
      const scrollableDistance = () =>
        page.evaluate(() =>
          Math.max(
            ...[...document.querySelectorAll('*')].map(
              ({ scrollHeight, clientHeight }) => scrollHeight - clientHeight,
            ),
          ),
        );
      await expect.poll(scrollableDistance).toBeGreaterThan(300);
      const devtools = await page.context().newCDPSession(page);
      // Each step waits until the page has handled the last one. On a busy machine, the pauses would turn the swipe into a long
      // press, which selects a candle, so the events have their own timestamps.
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

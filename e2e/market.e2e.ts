import { expect, test } from 'vitest';
import { setUpApp } from './openApp';

const openApp = setUpApp();

test('a pair is found, and its page shows live prices, also after a reload', () =>
  openApp(async ({ page }) => {
    await page.getByRole('tab', { name: 'Markets' }).click();
    await page.getByRole('button', { name: /^BTC/ }).first().waitFor();
    await page.getByRole('button', { name: /^Search/ }).click();
    await page.getByPlaceholder(/Search/).fill('sol');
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
    await expect.poll(price, { timeout: 15_000 }).not.toBe(before);
  }));

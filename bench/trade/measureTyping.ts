import { chromium, type Page } from 'playwright-core';
import { friendSignIn } from '../../sandbox/account/accounts';
import { startSandbox } from '../../sandbox/startSandbox';
import { findChromium } from '../../scripts/chromium';
import { signInDemo } from '../signInDemo';
import { inFrames } from '../lists/inFrames';
import { tell } from '../tell';
import { medianOf } from '../timesOf';

const duration = 10_000;

/** Signs in somebody with a futures account, and opens its order form. */
const openForm = async (page: Page, origin: string) => {
  await signInDemo(page, origin, friendSignIn);
  await page.goto(`${origin}/trade/futures_perp`);
  await page.getByRole('button', { name: 'Buy / long' }).waitFor();
};

/** Types an amount and scrolls, again and again, on a slow machine; returns how long each frame took. */
const typeAndScroll = async (page: Page): Promise<number[]> => {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await page.getByRole('textbox', { name: 'Amount' }).click();
  await page.waitForTimeout(500);
  const frames = page.evaluate(async (time) => {
    const times: number[] = [];
    const begin = await new Promise<number>(requestAnimationFrame);
    for (let last = begin; last - begin < time;) {
      const now = await new Promise<number>(requestAnimationFrame);
      times.push(now - last);
      last = now;
    }
    return times;
  }, duration);
  const end = Date.now() + duration;
  for (let turn = 0; Date.now() < end; turn += 1) {
    for (const key of ['1', '2', '5', '0', 'Backspace', 'Backspace', 'Backspace', 'Backspace'])
      await page.keyboard.press(key, { delay: 40 });
    await page.mouse.wheel(0, turn % 2 ? -300 : 300);
  }
  return frames;
};

/** Frames of the futures order form with its live prices, beside those of a page with a bare field. */
export const measureTyping = async () => {
  const app = await startSandbox({ webRoot: 'dist/web' });
  const browser = await chromium.launch({ executablePath: findChromium() });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await openForm(page, app.origin);
  const form = await typeAndScroll(page);
  await page.close();
  const plain = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await plain.setContent('<input aria-label="Amount" /><div style="height: 2000px"></div>');
  const bare = await typeAndScroll(plain);
  await Promise.all([browser.close(), app.close()]);
  tell(
    'typing an order',
    medianOf(form) / medianOf(bare),
    'times the frame of a bare field',
    { atMost: 3 },
    `a frame takes ${inFrames(form)}; with a bare field ${inFrames(bare)}`,
  );
};

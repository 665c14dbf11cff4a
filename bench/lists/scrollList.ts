import type { Page } from 'playwright-core';

/** Scrolls once through all rows on a slow machine, and returns how long each frame took. */
export const scrollList = async (page: Page): Promise<number[]> => {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await page.waitForTimeout(500);
  return page.evaluate(async () => {
    const list = [...document.querySelectorAll('*')].find(
      (view) => view.scrollHeight > 50_000 && view.clientHeight < 1000,
    );
    if (!list) throw new Error('There is no list to scroll.');
    const times: number[] = [];
    let last = await new Promise(requestAnimationFrame);
    for (let before = -1; list.scrollTop !== before;) {
      before = list.scrollTop;
      list.scrollTop += 160;
      const now = await new Promise(requestAnimationFrame);
      times.push(now - last);
      last = now;
    }
    return times;
  });
};

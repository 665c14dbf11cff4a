import type { CDPSession, Page } from 'playwright-core';

export interface Scrolled {
  /** Duration of each frame in ms. */
  frames: number[];
  /** CPU time of the main thread per frame in ms. Other programs don't affect it. */
  work: number;
}

/** CPU time of the main thread so far in ms. */
export const workOf = async (devtools: CDPSession) => {
  const { metrics } = await devtools.send('Performance.getMetrics');
  return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN) * 1000;
};

/** Scrolls through the start of a list with a throttled CPU. */
export const scrollList = async (page: Page): Promise<Scrolled> => {
  const devtools = await page.context().newCDPSession(page);
  // Measures only scrolling: waits until the page has loaded, and removes the garbage of loading.
  await page.waitForTimeout(2000);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  await page.waitForTimeout(500);
  await devtools.send('HeapProfiler.collectGarbage');
  const before = await workOf(devtools);
  const frames = await page.evaluate(async () => {
    // The list is the view whose content is much higher than itself.
    const list = [...document.querySelectorAll('*')].find(
      (view) => view.scrollHeight > 50_000 && view.clientHeight < 1000,
    );
    if (!list) throw new Error('There is no list to scroll.');
    const times: number[] = [];
    let last = await new Promise(requestAnimationFrame);
    for (let frame = 0; frame < 250; frame += 1) {
      list.scrollTop += 160;
      const now = await new Promise(requestAnimationFrame);
      times.push(now - last);
      last = now;
    }
    return times;
  });
  const work = ((await workOf(devtools)) - before) / frames.length;
  await devtools.detach();
  return { frames, work };
};

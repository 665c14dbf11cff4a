import { chromium, type Page } from 'playwright-core';
import { friendSignIn } from '../../sandbox/account/accounts';
import { startSandbox } from '../../sandbox/startSandbox';
import { findChromium } from '../../scripts/chromium';
import { workOf } from '../lists/scrollList';
import { printResult } from '../printResult';
import { signInDemo } from '../signInDemo';
import { bestOf, medianOf } from '../timesOf';

/** Rounds alternate between the form and the plain field. */
const rounds = 3;
/** Turns of typing per round. */
const turns = 5;
/** Types an amount and deletes it. */
const keys = ['1', '2', '5', '0', 'Backspace', 'Backspace', 'Backspace', 'Backspace'];
/** Milliseconds between two keystrokes. */
const keyInterval = 120;

interface Typed {
  /** 90th percentile of the time from a keystroke to the frame that shows it, in ms. */
  wait: number;
  /** CPU time of the main thread per keystroke in ms, without what the page does anyway. */
  work: number;
}

/** Records the delay of each keystroke in `window.waits`. */
const recordDelays = () => {
  const waits: number[] = [];
  addEventListener(
    'keydown',
    ({ timeStamp }) =>
      // Timers that are set in an animation frame run right after it was drawn.
      requestAnimationFrame(() => setTimeout(() => waits.push(performance.now() - timeStamp))),
    { capture: true },
  );
  Object.assign(window, { waits });
};

/** Types an amount repeatedly with a throttled CPU. */
const type = async (page: Page): Promise<Typed> => {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  await page.bringToFront();
  await page.getByRole('textbox', { name: 'Amount' }).click();
  await page.evaluate(recordDelays);
  // Measures a turn with typing, or without it if there is no `press`.
  const workOfTurn = async (press?: (key: string) => Promise<void>) => {
    const before = await workOf(devtools);
    for (const key of keys) {
      const rest = page.waitForTimeout(keyInterval);
      await press?.(key);
      await rest;
    }
    return ((await workOf(devtools)) - before) / keys.length;
  };
  // Warms up. The delays of this turn are removed below.
  await workOfTurn((key) => page.keyboard.press(key));
  const [resting, typing]: [number[], number[]] = [[], []];
  for (let turn = 0; turn < turns; turn += 1) {
    resting.push(await workOfTurn());
    typing.push(await workOfTurn((key) => page.keyboard.press(key)));
  }
  const waits = (await page.evaluate(() => Reflect.get(window, 'waits') as number[])).slice(keys.length);
  const wait = waits.toSorted((a, b) => a - b)[Math.floor(waits.length * 0.9)] ?? Number.NaN;
  await page.close();
  return { wait, work: medianOf(typing) - medianOf(resting) };
};

const inWords = (values: number[]) => values.map((value) => value.toFixed(0)).join(', ');

/** Compares typing in the futures order form, with its live prices, with a plain text field. */
export const measureTyping = async () => {
  const app = await startSandbox({ webRoot: 'dist/web' });
  // At `#field`, this app consists of a text field only.
  const empty = await startSandbox({ webRoot: 'dist/emptyWeb' });
  const browser = await chromium.launch({ executablePath: findChromium() });
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  // The demo account can't trade futures, this one can.
  await signInDemo(await context.newPage(), app.origin, friendSignIn);
  const forms: Typed[] = [];
  const fields: Typed[] = [];
  for (let round = 0; round < rounds; round += 1) {
    const form = await context.newPage();
    await form.goto(`${app.origin}/trade/futures_perp`);
    await form.getByRole('button', { name: 'Buy / long' }).waitFor();
    forms.push(await type(form));
    const plain = await context.newPage();
    await plain.goto(`${empty.origin}#field`);
    fields.push(await type(plain));
  }
  await Promise.all([browser.close(), app.close(), empty.close()]);
  const compare = (name: string, key: keyof Typed, summarize: typeof medianOf, atMost: number) => {
    const [ours, bare] = [forms, fields].map((runs) => runs.map((run) => run[key]));
    if (!ours || !bare) return;
    const detail = `${inWords(ours)} ms, a bare field ${inWords(bare)} ms`;
    printResult(name, summarize(ours) / summarize(bare), 'times as much', { atMost }, detail);
  };
  // Other programs increase delays, but not CPU time.
  compare('until a key in an order form can be seen', 'wait', bestOf, 5);
  compare('work for a key in an order form', 'work', medianOf, 4.3);
};

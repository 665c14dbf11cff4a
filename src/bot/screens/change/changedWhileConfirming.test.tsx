/*
 * Checks what the sheets for running bots send if the price moves between filling and confirming.
 * Most cases fill a sheet by name, start a record of the sent changes, move the price and confirm,
 * in this order. The outcome depends on whether the change still makes sense at the new price: the
 * record then holds the expected request, or stays empty. One group moves the price later, during
 * the confirmation itself. The last two tests cover a start from another device and a rejected
 * trigger price.
 */
import { renderHook, screen } from '@testing-library/react';
import { from, of, switchMap } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { latestOf } from '@/bot/change/changesForTests';
import { startNow } from '@/bot/change/start/startFuturesGrid';
import { useToasts } from '@/component/toast/toasts';
import { Network } from '@/network/request/Network';
import { fillSheet } from './filledSheetsForTests';
import { movePrice, recordChanges, simulate } from './movingPricesForTests';

// The price moves while a sheet is open, and the user confirms afterwards.

vi.mock('@/component/alert/showQuestion', async (load) => ({
  ...(await load<object>()),
  // Confirms that a stop which the price has reached ends the bot immediately.
  showQuestion: () => of(true),
}));
// Vitest hoists these mocks above the imports, so the modules behind `fillSheet` get them too.
vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

/**
 * Both are factors of the current price: 100 becomes 105 with `rise` and 95 with `fall`.
 */
const rise = 1.05;
const fall = 0.95;

test.each([
  ['the stop-loss of a spot grid', rise],
  ['the stop-loss of a spot grid', fall],
  ['the stop-loss of an older grid', rise],
  ['the stop-loss of an older grid', fall],
  ['the stop-loss of a futures grid', rise],
  ['the stop-loss of a futures grid', fall],
  ['the stop-loss of a hedge', rise],
  ['the stop-loss of a hedge', fall],
  ['the stop-loss of a basket', rise],
  ['the take-profit of a copy', fall],
  ['a new trigger price', rise],
  ['a new trigger price', fall],
  ['an immediate start', fall],
  ['an immediate sale', rise],
  ['an immediate sale', fall],
  ['an early start of a spot grid', rise],
  ['reinvested profit', rise],
] as const)('sends %s after the price has moved by %d', async (name, factor) => {
  const { expectedPart, confirm } = await fillSheet(name);
  const sent = recordChanges();
  await movePrice(factor);
  await confirm();
  expect(sent()).toContain(expectedPart);
});

test.each([
  ['the stop-loss of a basket', fall],
  ['the take-profit of a copy', rise],
  // Below its opening limit, the grid starts by itself.
  ['an early start of a spot grid', fall],
  // The lower price triggers the stop-loss, which ends the bot.
  ['reinvested profit', fall],
] as const)('does not send %s after the price has moved by %d', async (name, factor) => {
  const { confirm } = await fillSheet(name);
  // The record starts only after the sheet is filled. Otherwise, requests that prepare the bot
  // could end up in it, and it wouldn't be empty.
  const sent = recordChanges();
  await movePrice(factor);
  await confirm();
  expect(sent()).toBe('');
});

test('removes the take-profit before an immediate start if the price has passed it', async () => {
  const { confirm } = await fillSheet('an immediate start');
  const sent = recordChanges();
  await movePrice(rise);
  await confirm();
  expect(sent()).toContain('stop-profit');
});

test.each([
  ['the stop-loss of a spot grid', fall],
  ['the stop-loss of an older grid', fall],
  ['the stop-loss of a futures grid', fall],
  ['the upper stop-loss of a neutral grid', rise],
  ['the stop-loss of a hedge', fall],
  ['the stop-loss of a basket', fall],
] as const)(
  'does not send %s if the price passes it between the tap and the final check',
  async (name, factor) => {
    const { confirm } = await fillSheet(name);
    const sent = recordChanges();
    // The price moves with the first price request after the tap.
    const { post } = Network;
    let priceMove: Promise<void> | undefined;
    Network.post = (options) => {
      const isPriceRequest = !options.once && options.url.endsWith('get_tickers_index');
      // Requests after the first price request find `priceMove` set and pass straight through.
      // This includes those that the move itself causes, which would otherwise start another move.
      if (priceMove || !isPriceRequest) return post(options);
      priceMove = movePrice(factor);
      // The held request is sent only once the move is complete, so its answer has the new price.
      return from(priceMove).pipe(switchMap(() => post(options)));
    };
    onTestFinished(() => void Object.assign(Network, { post }));
    // Reverses the move: a price that fell from 100 to 95 is multiplied by 1 / 0.95, which gives
    // 100 again.
    onTestFinished(() => movePrice(1 / factor));
    await confirm();
    // Without a price request the price would never have moved, and the empty record would prove
    // nothing.
    expect(priceMove).toBeDefined();
    expect(sent()).toBe('');
  },
);

test('shows that the bot has started after another device started it', async () => {
  const { bot } = await fillSheet('an immediate start');
  // Starts the bot directly, not with the button of the open sheet, and so plays the part of the
  // other device.
  await startNow(bot, [], () => {});
  await latestOf(bot);
  await screen.findByText('The bot has started');
  expect(screen.queryByRole('button', { name: 'Start now' })).toBeNull();
});

test('shows a specific message if the server rejects a trigger price', async () => {
  const { bot, confirm } = await fillSheet('a new trigger price');
  const toasts = renderHook(useToasts);
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/trigger_price/`;
  // The fault is limited to this bot's trigger price and to one request.
  await simulate('faults', { path, kind: 'errorCode', times: 1 });
  await confirm();
  // The expected text ends before the apostrophe, so the check doesn't depend on which character
  // is used for it.
  expect(JSON.stringify(toasts.result.current)).toContain('The trigger price couldn');
});

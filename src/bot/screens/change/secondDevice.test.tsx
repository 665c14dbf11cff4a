/*
 * Checks that a sheet, a menu action or a direct change based on an older record doesn't overwrite
 * newer values of the bot. The tests call the change functions directly to play the second device,
 * while the first one works through rendered sheets or menu actions. Where the first device tries
 * to send something outdated, the tests expect a toast that names the changed value, or a
 * rejection, and then read the bot again to see that the newer values are still there. The order
 * matters: the first device has to take its record before the other change, or it would have
 * nothing outdated.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent, { type UserEvent } from '@testing-library/user-event';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { $num } from '@/base/texts/numbers';
import { botData } from '@/bot/card/botState';
import { changePriceRange, priceRangeOf } from '@/bot/change/adjust/priceRange';
import { firstOf, latestOf } from '@/bot/change/changesForTests';
import { changeLeverage } from '@/bot/change/leverage/changeLeverage';
import { transferMargin } from '@/bot/change/money/margin';
import { pauseGrid } from '@/bot/change/pause/pauseFuturesGrid';
import { reducePosition } from '@/bot/change/position/reduce';
import { changeCoinsAfterStop, coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { botActionsFor } from './actions/botActionsFor';
import {
  simulate,
  priceAt,
  futuresGrid,
  spotGrid,
  martingale,
  withoutReport,
  noProblem,
  transferInvestment,
} from './botsForTests';
import * as open from './openers';
import { renderSheet, tap, type, watchOutdatedToast } from './sheetForTests';

// While a sheet is open, a second device changes the same bot.

vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

/** Closes a quarter of the position once the price reaches `condition`. `of(true)` accepts a reduction without a payout. */
const reduceAt = (bot: ExchangeOrder, condition: string) => {
  // A missing position counts as 0. The amount is text with five decimals: a position of 0.01
  // gives "0.00250".
  const amount = new SafeDecimal(bot.exchangeGridV4FuturesOrder?.position ?? 0).div(4).toFixed(5);
  return reducePosition(bot, { amount, condition }, () => of(true), withoutReport);
};

/**
 * Two cases use this change and expect "Leverage 3x" in the toast, so their texts depend on the
 * number here.
 */
const changeToTriple = (bot: ExchangeOrder) =>
  changeLeverage(bot, { leverage: '3', returned: new SafeDecimal(0) }, withoutReport);
/**
 * Takes back half of the 100 that the test puts in first. The 40 typed in the sheet are less than
 * the remaining 50, so the amount alone is no reason to refuse them.
 */
const takeOutMargin = (bot: ExchangeOrder) =>
  transferMargin(bot, { direction: 'out', amount: '50' }, undefined, withoutReport);

test.each<{
  name: string;
  /** Changes the bot before the sheet opens. */
  prepare?: (bot: ExchangeOrder) => Promise<unknown>;
  open: (bot: ExchangeOrder) => unknown;
  fill?: (user: UserEvent) => Promise<unknown>;
  button: RegExp;
  changeOnSecondDevice: (bot: ExchangeOrder) => Promise<unknown>;
  /** Name of the changed value in the toast, in some cases with the new value. */
  changedValue: string;
  /** Text on the selected tab, which remains selected when the form opens again. */
  tabText?: RegExp;
  /** Typed text that the form still has when it opens again. */
  typed?: string;
}>([
  {
    name: 'adding money at another leverage',
    open: open.showFuturesAdd,
    fill: (user) => type(user, /^Amount/, '100'),
    button: /^Add 100/,
    changeOnSecondDevice: changeToTriple,
    changedValue: 'Leverage 3x',
    typed: '100',
  },
  {
    name: 'replacing a pending reduction',
    open: open.showFuturesReduce,
    // Chooses the tab before typing the trigger price, as the change applies immediately
    // otherwise.
    fill: async (user) => {
      await user.click(await screen.findByRole('tab', { name: 'At a price' }));
      await type(user, /^How much/, '0.001');
      await type(user, /^Trigger price/, priceAt(1.1));
    },
    button: /^Reduce by/,
    // Differs from the 1.1 typed in the sheet. If the sheet sent its reduction anyway, the
    // comparison of `invest_out_triggers` at the end would show it.
    changeOnSecondDevice: (bot) => reduceAt(bot, priceAt(1.05)),
    changedValue: 'Trigger price',
    typed: '0.001',
    tabText: /^Another reduction is waiting/,
  },
  {
    name: 'taking out margin',
    open: open.showMarginSettingSheet,
    fill: async (user) => {
      await user.click(await screen.findByRole('tab', { name: 'Take out' }));
      await type(user, /./, '40');
    },
    button: /^Take out 40/,
    changeOnSecondDevice: takeOutMargin,
    changedValue: 'Margin',
    tabText: /^Liquidation price after taking out/,
    typed: '40',
  },
  {
    name: 'changing the leverage',
    open: open.showLeverage,
    fill: (user) => type(user, /^Leverage/, '4'),
    button: /^Change/,
    changeOnSecondDevice: changeToTriple,
    changedValue: 'Leverage 3x',
    typed: '4',
  },
  {
    name: 'resuming',
    // Without a pause, there would be nothing to resume.
    prepare: (bot) => pauseGrid(bot, {}, withoutReport),
    open: open.ShowGridFuturesResumePosition,
    button: /^Resume$/,
    // Changes a stop and not the pause, so the sheet has to notice changes beyond the state that
    // its own button affects.
    changeOnSecondDevice: (bot) =>
      changeStop(bot, 'stop-loss', { stop_type: 'profit_ratio', price: '-0.5' }, noProblem, withoutReport),
    changedValue: 'Stop-loss Profit',
  },
])('asks again before $name, after a change on a second device', async (testCase) => {
  const created = await futuresGrid('long');
  // Gives every case some extra margin. The case that takes out margin needs it, both for the
  // sheet and for the second device.
  await transferMargin(created, { direction: 'in', amount: '100' }, undefined, withoutReport);
  await testCase.prepare?.(await latestOf(created));
  // Read again after the preparation, so that the change on the second device is the only
  // difference between this record and the server.
  const bot = await latestOf(created);
  testCase.open(bot);
  const onDone = vi.fn();
  await renderSheet(onDone);
  // Has to come before the change on the second device, as only toasts after this call count.
  const findOutdatedToast = watchOutdatedToast();
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  await testCase.fill?.(user);
  await testCase.changeOnSecondDevice(bot);
  // The sheet receives the update, but the user may not have noticed it.
  const botAfterChange = await latestOf(bot);
  // Waits until the button is enabled. The form therefore accepts the input, and only the
  // comparison with the newer record can hold the request back.
  await tap(user, testCase.button);
  await findOutdatedToast(testCase.changedValue);
  // The sheet stays open, so that the user can look at the new values and decide again.
  expect(onDone).not.toHaveBeenCalled();
  // The server still has the values from the second device, as the user's change wasn't sent.
  const { quote_investment, extra_margin, leverage, invest_out_triggers, trigger_pause_price_up } =
    botAfterChange.exchangeGridV4FuturesOrder ?? {};
  expect(await latestOf(bot)).toMatchObject({
    innerStatus: botAfterChange.innerStatus,
    exchangeGridV4FuturesOrder: {
      quote_investment,
      extra_margin,
      leverage,
      invest_out_triggers,
      trigger_pause_price_up,
    },
  });
  // Both searches throw if they find nothing, so they need no `expect`. They show that the form
  // has kept the tab and the input.
  if (testCase.tabText) await screen.findByText(testCase.tabText);
  if (testCase.typed) await screen.findByDisplayValue(testCase.typed);
});

// Three prices tell the outcomes apart: the user types the one for 0.7, the second device sets the
// one for 0.6, and the stop on the server shows whose request came last.
test('names the stop-loss that a second device has set, and keeps the typed one until the user confirms again', async () => {
  const bot = await futuresGrid('long');
  open.ShowGridFuturesSLTPTradingSheet(bot, { side: 'sl' });
  const onDone = vi.fn();
  await renderSheet(onDone);
  const findOutdatedToast = watchOutdatedToast();
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  // Looks the button up for each click, as the form may have been rendered anew after the first
  // one.
  const button = () => screen.getByRole('button', { name: /^Set stop-loss$/ });
  await type(user, /^Price/, priceAt(0.7));
  const otherStop = { stop_type: 'price', price: priceAt(0.6) } as const;
  await changeStop(bot, 'stop-loss', otherStop, noProblem, withoutReport);
  await user.click(button());
  await findOutdatedToast(`Stop-loss ${$num(priceAt(0.6))}`);
  await screen.findByDisplayValue(priceAt(0.7));
  // The first click has sent nothing: the stop is still the one for 0.6.
  expect((await latestOf(bot)).exchangeGridV4FuturesOrder?.stop).toBe(Number(priceAt(0.6)));
  // The toast has now told the user about the other stop, so the same click counts as consent to
  // replace it.
  await user.click(button());
  await waitFor(() => expect(onDone).toHaveBeenCalled());
  expect((await latestOf(bot)).exchangeGridV4FuturesOrder?.stop).toBe(Number(priceAt(0.7)));
});

test('does not undo what a second device has chosen for the coins after a stop', async () => {
  const bot = await spotGrid({ profit_stop: priceAt(1.3) });
  open.showCoinsAfterStop(bot);
  await renderSheet();
  const button = await screen.findByRole('button', { name: 'Save the change' });
  // The change reaches the open sheet from outside of a user event. `act` lets React finish the
  // resulting updates before the button is checked.
  await act(async () => {
    await changeCoinsAfterStop(bot, { takeProfit: 'NOT_SELL' });
    await latestOf(bot);
  });
  expect(coinsAfterStopOf(await latestOf(bot)).takeProfit).toBe('NOT_SELL');
  // The user has chosen nothing, so the sheet has nothing to save. If it took its older choice for
  // a change, the button would be enabled and could undo "NOT_SELL".
  expect(button.getAttribute('aria-disabled')).toBe('true');
});

test('the menu of an arbitrage does not stop a withdrawal that a second device has started since', async () => {
  const bot = await firstOf('fsa');
  await transferInvestment(bot, 'in', '400');
  // Taken while the addition is in progress, so this action belongs to the addition, even though
  // it receives a later record when it runs.
  const interrupt = botActionsFor(await latestOf(bot)).find(({ key }) => key === 'interrupt');
  // The addition ends.
  await simulate('clock', { shift: 5000 });
  // Starts the opposite transfer, which the older action must leave alone.
  await transferInvestment(bot, 'out', '400');
  const findOutdatedToast = watchOutdatedToast();
  // Menus pass the latest record.
  interrupt?.run(await latestOf(bot));
  // Also fails if the menu had no such action, as nothing would have run then and no toast would
  // appear.
  await findOutdatedToast('Direction');
  expect(botData(await latestOf(bot)).reducing_position).toBe(true);
});

test('rejects a highest price below the lowest one, which a second device has set meanwhile', async () => {
  const bot = await martingale();
  const displayedRange = priceRangeOf(bot, 'BTC');
  // Raises only the lowest price. `displayedRange` keeps the old one, like a sheet that was opened
  // before.
  await changePriceRange(bot, 'BTC', { ...displayedRange, bottom: priceAt(0.9) });
  // The request still carries the old lowest price. Its highest price, at 0.8, has to be compared
  // with the 0.9 on the server to be rejected.
  expect(await changePriceRange(bot, 'BTC', { ...displayedRange, top: priceAt(0.8) })).toMatchObject({
    status: 'rejected',
  });
  // Neither price of the rejected range was applied: the highest is unchanged, and the lowest
  // hasn't gone back to the displayed one.
  expect(priceRangeOf(await latestOf(bot), 'BTC')).toEqual({ ...displayedRange, bottom: priceAt(0.9) });
});

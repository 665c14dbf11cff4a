import { screen, waitFor } from '@testing-library/react';
import userEvent, { type UserEvent } from '@testing-library/user-event';
import { expect, onTestFinished } from 'vitest';
import { botLockKey } from '@/bot/change/changeBot';
import { firstOf, latestOf } from '@/bot/change/changesForTests';
import { changeCopyStop } from '@/bot/change/stops/copyStops';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { isBusy } from '@/change/busy';
import { movePrice, priceAt, start } from './movingPricesForTests';
import * as open from './openers';
import { renderSheet, tap, type } from './sheetForTests';

// Sheets that change running bots, for tests in which the price moves while one is open. The test file has to mock `openLazySheet`.

/** Enters a text in a field, by default the only one. The request then contains this text. */
const enter =
  (text: () => string, name = /./) =>
  async (user: UserEvent) => {
    await type(user, name, text());
    return text();
  };

interface Sheet {
  bot: () => Promise<ExchangeOrder>;
  open: (bot: ExchangeOrder) => unknown;
  /** Fills in the sheet, and returns a part of the expected request. */
  choose: (user: UserEvent) => Promise<string>;
  /** Label of the button that sends the change. */
  confirmLabel: RegExp;
}

const sheets = {
  'the stop-loss of a spot grid': {
    bot: () => start('spotGrid'),
    open: (bot) => open.showSpotGridStop(bot, { type: ChangeTriggerPriceType.stopLoss }),
    choose: enter(() => priceAt(0.97)),
    confirmLabel: /^Set stop-loss$/,
  },
  'the stop-loss of an older grid': {
    bot: () => start('spotGrid', { type: 'gridV4' }),
    open: (bot) => open.showSpotGridStop(bot, { type: ChangeTriggerPriceType.stopLoss }),
    choose: enter(() => priceAt(0.97)),
    confirmLabel: /^Set stop-loss$/,
  },
  'the stop-loss of a futures grid': {
    bot: () => start('futuresGrid'),
    open: (bot) => open.ShowGridFuturesSLTPTradingSheet(bot, { side: 'sl' }),
    choose: enter(() => priceAt(0.97)),
    confirmLabel: /^Set stop-loss$/,
  },
  'the upper stop-loss of a neutral grid': {
    bot: () => start('futuresGrid', { trend: 'no_trend', top: priceAt(1.03) }),
    open: (bot) => open.ShowGridFuturesSLTPTradingSheet(bot, { side: 'sl' }),
    choose: enter(() => priceAt(1.04), /^Upper/),
    confirmLabel: /^Set stop-loss$/,
  },
  'the stop-loss of a hedge': {
    bot: () => start('hedge'),
    open: (bot) => open.showHedgeStop(bot, { stop: 'sl', part: 'long' }),
    choose: enter(() => priceAt(0.97)),
    confirmLabel: /^Set stop-loss$/,
  },
  'the stop-loss of a basket': {
    bot: () => start('basket'),
    open: (bot) => open.showStopPercent(bot, { side: 'stopLoss' }),
    // The request contains a fraction: 3% are 0.03.
    choose: async (user) => `-0.0${await enter(() => '3')(user)}`,
    confirmLabel: /^Set stop-loss$/,
  },
  'the take-profit of a copy': {
    bot: async () => {
      const bot = await latestOf(await firstOf('copy_bot'));
      // Removes the take-profit again, as the next price rise would end the bot.
      onTestFinished(
        async () => void (await changeCopyStop(await latestOf(bot), 'takeProfit', '', () => undefined)),
      );
      return bot;
    },
    open: (bot) => open.showCopyStop(bot, { side: 'takeProfit' }),
    choose: async (user) => {
      const bot = await latestOf(await firstOf('copy_bot'));
      const profit = totalProfitOf(botWithProfit(bot.id).read() ?? bot)?.profit ?? 0;
      return enter(() => (Math.max(0, profit) + 3).toFixed(2))(user);
    },
    confirmLabel: /^Set take-profit$/,
  },
  'a new trigger price': {
    bot: () => start('futuresGrid', { condition: priceAt(0.9) }),
    open: (bot) => open.showTriggerPrice(bot),
    choose: enter(() => priceAt(0.97)),
    confirmLabel: /^Change the trigger price$/,
  },
  'an immediate start': {
    bot: () =>
      start('futuresGrid', {
        condition: priceAt(0.8),
        profit_stop: priceAt(1.03),
        profit_stop_type: 'price',
      }),
    open: open.showGridFuturesStartNow,
    // Removing the trigger price starts the bot.
    choose: async () => '{"type":"condition","value":""}',
    confirmLabel: /^Start now$/,
  },
  'an immediate sale': {
    bot: () => start('smartTrade'),
    open: open.showSellNow,
    // The request only contains the bot's id.
    choose: async () => 'hm_order_id',
    confirmLabel: /^Sell /,
  },
  'an early start of a spot grid': {
    // Waits for a better price to start.
    bot: () => start('spotGrid', { open_position_buy_limit: priceAt(0.98) }),
    open: open.showStartBeyondLimit,
    // Default tolerance of the sheet: 0.5%.
    choose: async () => '0.005',
    confirmLabel: /^Start$/,
  },
  'reinvested profit': {
    bot: async () => {
      const bot = await start('futuresGrid');
      await movePrice(1.05);
      // Reinvesting resets the profit, so this stop-loss at a profit of 0.5% would end the bot. The sheet removes it first.
      await changeStop(bot, 'stop-loss', { stop_type: 'profit_ratio', price: '0.005' }, () => undefined);
      return latestOf(bot);
    },
    open: open.showReinvestmentSheet,
    choose: async (user) => {
      await tap(user, /^Reinvest$/);
      return 'is_reinvest';
    },
    confirmLabel: /^Remove the stop-loss and reinvest$/,
  },
} satisfies Record<string, Sheet>;
export type SheetName = keyof typeof sheets;

/**
 * Starts a bot, opens one of its sheets and fills it in. `expectedPart` is a part of the request that is sent after `confirm`.
 */
export const fillSheet = async (name: SheetName) => {
  const sheet: Sheet = sheets[name];
  const bot = await sheet.bot();
  sheet.open(bot);
  await renderSheet();
  // Allows taps on disabled buttons, which have no effect.
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  const expectedPart = await sheet.choose(user);
  const confirmButton = await screen.findByRole('button', { name: sheet.confirmLabel });
  await waitFor(() => expect(confirmButton.getAttribute('aria-disabled')).not.toBe('true'));
  const confirm = async () => {
    await user.click(confirmButton);
    await waitFor(() => expect(isBusy(botLockKey(bot))).toBe(false));
  };
  return { bot, expectedPart, confirm };
};

import { defer, firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { changeRoundSignal, roundSignalOf } from '@/bot/change/adjust/roundSignal';
import { AlreadyDoneError } from '@/bot/change/alreadyDone';
import { changeBasket } from '@/bot/change/basket/changeBasket';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { firstOf, latestOf } from '@/bot/change/changesForTests';
import { changeFSAAutoSettleFlag, isAutoSettled } from '@/bot/change/money/autoSettlement';
import { resumeSpotGrid } from '@/bot/change/pause/pauseSpotGrid';
import { abandonBot } from '@/bot/change/start/startAgain';
import { changeCopyStop } from '@/bot/change/stops/copyStops';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import * as toasts from '@/component/toast/toast';
import * as allToasts from '@/component/toast/toasts';
import { cancelSingleOrder } from './closeRequest';

/** The tests of this file share a server: a bot that one test changes or closes stays so for the next ones. */
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

/** Accepts every stop. */
const acceptStop = () => undefined;

test('giving up a stopped bot does not close it if another device has restarted it', async () => {
  const bot = await firstOf('ig');
  const stopped: ExchangeOrder = { ...bot, state: 'canceled', isRunning: false };
  expect(await abandonBot(stopped)).toMatchObject({
    status: 'rejected',
    error: expect.any(OutdatedError),
  });
  expect((await latestOf(bot)).isRunning).toBe(true);
  // Once it has stopped again, the request is sent. The sandbox rejects it, as the bot has closed.
  await firstValueFrom(cancelOrderObservable(bot));
  expect(await abandonBot(stopped)).toMatchObject({ error: expect.any(AlreadyDoneError) });
});

const otherRule = { rebalance_enabled: true, rebalance_trigger_type: 'threshold', rebalance_param: '0.07' };

test.each<[string, string, (bot: ExchangeOrder) => Promise<ChangeOutcome>]>([
  ['resuming it', 'grid_v5', resumeSpotGrid],
  ['changing its next signal', 'futures_martingale', (bot) => changeRoundSignal(bot, roundSignalOf(bot))],
  ['removing its stop', 'copy_bot', (bot) => changeCopyStop(bot, 'takeProfit', '', acceptStop)],
  ['selling its funding income', 'cm_fsa', (bot) => changeFSAAutoSettleFlag(bot, isAutoSettled(bot))],
  ['changing its rule', 'smart_rebalance', (bot) => changeBasket(bot, { rule: otherRule })],
])('reports that a bot was closed elsewhere when %s', async (_, type, act) => {
  const bot = await firstOf(type);
  expect(await cancelSingleOrder(bot, { onOutcome: () => {} })).toMatchObject({ status: 'accepted' });
  // Shows all toasts, also those for errors.
  const showToast = vi.spyOn(allToasts, 'showToast');
  expect(await act(bot)).toMatchObject({ status: 'rejected' });
  expect(showToast.mock.calls.map(([text]) => text)).toEqual([
    'bot_order_cancel_fail_by_order_canceled_already',
  ]);
});

const { NOT_SELL, TO_QUOTE } = BotOrderCloseModel;
const [success, alreadyClosed] = ['order_cancel_success', 'bot_order_cancel_fail_by_order_canceled_already'];

// The user closes a bot and wants to keep its coins, but the response is lost. The bot has closed, as another device was faster. That
// only counts as a success if the other device has kept the coins, too.
test.each([
  ['grid_v5', NOT_SELL, success, '/tradingBotApiHost/grid_v5'],
  ['grid_v5', TO_QUOTE, alreadyClosed, '/tradingBotApiHost/grid_v5'],
  // Records of this type don't show what happened to the coins.
  ['martingale', NOT_SELL, alreadyClosed, '/TRADE_HOST/orders/martingale'],
])(
  'closing a %s without a response, after another device has closed it with %s, reports %s',
  async (type, choiceElsewhere, message, path) => {
    const bot = await firstOf(type);
    const closeElsewhere = () =>
      firstValueFrom(cancelOrderObservable(bot, { close_sell_model: choiceElsewhere }));
    const loseNextResponse = () =>
      simulate('faults', { path: `${path}/${bot.id}/cancel/`, kind: 'serverError', times: 1 });
    const chooseToKeepCoins = async () => {
      await closeElsewhere();
      await loseNextResponse();
      return NOT_SELL;
    };
    const showToast = vi.spyOn(toasts, 'toast');
    await cancelSingleOrder(bot, { choose: () => defer(chooseToKeepCoins) });
    expect(showToast.mock.calls).toEqual([[message]]);
  },
);

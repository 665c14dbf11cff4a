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
const [gridPath, martingalePath] = ['/tradingBotApiHost/grid_v5', '/TRADE_HOST/orders/martingale'];

test.each([
  ['success if the bot kept its coins', gridPath, NOT_SELL, 'order_cancel_success'],
  ['only the end if it sold them', gridPath, TO_QUOTE, 'bot_order_cancel_fail_by_order_canceled_already'],
  // Records of other types don't show what happened to the coins.
  [
    'only the end if that is unknown',
    martingalePath,
    NOT_SELL,
    'bot_order_cancel_fail_by_order_canceled_already',
  ],
])(
  'an unanswered closing that should keep the coins reports %s',
  async (_, path, close_sell_model, message) => {
    const bot = await firstOf(path.split('/').at(-1) ?? '');
    const closeElsewhere = async () => {
      await firstValueFrom(cancelOrderObservable(bot, { close_sell_model }));
      await simulate('faults', { path: `${path}/${bot.id}/cancel/`, kind: 'serverError', times: 1 });
      return NOT_SELL;
    };
    const showToast = vi.spyOn(toasts, 'toast');
    await cancelSingleOrder(bot, { choose: () => defer(closeElsewhere) });
    expect(showToast.mock.calls).toEqual([[message]]);
  },
);

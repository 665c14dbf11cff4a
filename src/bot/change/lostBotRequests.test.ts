/*
 * Checks how the app learns the fate of a request when its response gives no answer. For new bots,
 * the order is created normally and then searched for with `findCreated`, as if the response had
 * been lost. For changes of a bot, `Network` is replaced, so that sending fails and the lookup
 * returns a prepared record. What is found has to tell success, failure and a bot closed by the
 * user apart.
 */
import { firstValueFrom, of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { createOrder, newBotRequestOf } from '@/bot/create/createOrder';
import { findCreated } from '@/bot/create/findCreated';
import { mockTickerService } from '@/bot/streamedPricesForTests';
import { CancelledSince } from '@/change/change';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import { now } from '@/network/clock/now';
import { Network } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';
import { cancelOrderObservable } from './botActions';
import { changeBot, withoutPrecondition } from './changeBot';
import { runningBotForTests } from './runningBotForTests';

// `Date.UTC` counts months from 0, so this is the first of June.
exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
beforeEach(mockTickerService);

test.each([
  ['runs', 'runs', false],
  ['was closed by the user', 'closed', true],
  // Its money was traded: a repetition would trade again.
  ['was closed by its stop-loss', 'stopped', false],
])('finds a bot that was created by a lost request and %s', async (_, end, isCancelled) => {
  const range = { bottom: '30000', top: '120000', row: 10, grid_type: 'arithmetic', trend: 'long' };
  const money = { earn_coin: 'USDT', base_total_investment: '0', quote_total_investment: '500' };
  // Above the current price, so that the sandbox closes the bot at the next price.
  const stop = end === 'stopped' && { loss_stop: '110000', loss_stop_type: 'price' };
  // Spreading `stop` adds nothing when it is false, so only the `stopped` case sends a stop-loss.
  const request = {
    gridProParam: { type: 'gridV4', base: 'BTC', quote: 'USDT', ...range, ...money, ...stop },
  };
  // Has to exist before the order is created, as its id is sent along and the search starts from
  // it.
  const sent = createSentRequestNow(`lost ${end}`);
  await firstValueFrom(createOrder(request, sent.id));
  const started = await runningBotForTests('gridV4');
  if (end === 'closed') await firstValueFrom(cancelOrderObservable(started));
  const find = async () => {
    const found = await firstValueFrom(findCreated(sent, newBotRequestOf(request)));
    // `CancelledSince` contains the record of a bot that the user has closed.
    const { status, orderId } = (found instanceof CancelledSince ? found.reply : found) ?? {};
    return [found instanceof CancelledSince, status, orderId];
  };
  // A bot closed by the user and one ended by its stop-loss have the same status, `canceled`. Only
  // `CancelledSince` tells them apart.
  const status = end === 'runs' ? 'submitted' : 'canceled';
  // Repeats the search for up to five seconds, as the stop-loss takes effect only after the order
  // was created.
  await vi.waitFor(async () => expect(await find()).toEqual([isCancelled, status, started.id]), 5000);
});

test('counts a purchase that was completed after a lost response as successful', async () => {
  const trade = { buy: '0', amount: '100', smart_type: 'smart_trade', trigger: '0' };
  const request = { smartTradeParams: { base: 'BTC', quote: 'USDT', ...trade } };
  const sent = createSentRequestNow('completed');
  const { orderId } = await firstValueFrom(createOrder(request, sent.id));
  // The search gets the same id and contents as the order, but not the `orderId` that the response
  // returned. That id only serves to compare the result.
  const find = () => firstValueFrom(findCreated(sent, newBotRequestOf(request)));
  // Without a take-profit or stop-loss, the order ends with its purchase.
  await vi.waitFor(async () => expect(await find()).toMatchObject({ status: 'filled', orderId }), 5000);
});

test.each([
  ['success', 'accepted'],
  ['error', 'rejected'],
])('reports a lost change whose record has the status %s as %s', async (status, end) => {
  const bot = await runningBotForTests('future_grid_v4');
  // Keeps the real `get` before it is replaced. Calling `Network.get` inside the replacement would
  // call the replacement again, without end.
  const { get } = Network;
  // The response is unreadable, so only the record of the change shows whether it succeeded.
  vi.spyOn(Network, 'post').mockReturnValue(throwError(() => malformedReplyError(undefined)));
  vi.spyOn(Network, 'get').mockImplementation((options) => {
    if (!options.url.includes('/operation_list/')) return get(options);
    // Has the same leverage as the request below, and a time taken at each lookup, so the record
    // is never older than the request.
    const record = { action: 'leverage', params: { leverage: '7' }, status, create_time: now() };
    return of({ results: [record] });
  });
  const outcome = await changeBot(
    withoutPrecondition(bot, 'a test'),
    `leverage/${status}`,
    {},
    (_, { send }) => send('leverage', { leverage: '7' }),
    () => {},
  );
  // The request itself fails in both rows, so the outcome can only come from the record's status.
  expect(outcome.status).toBe(end);
});

/*
 * Runs `cancelSingleOrder` on a running grid bot, with the note, the closing sheet and the network
 * call replaced by stubs that log their names, then checks the order of that log and the content
 * sent.
 */
import { defer, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { cancelSingleOrder } from './closeRequest';

test('asks for a note to the followers before the closing sheet, so that the confirmed payout is still current', async () => {
  setDependenciesForTests('http://127.0.0.1:9');
  const steps: string[] = [];
  // `defer` logs the name on subscription, not when the observable is created, so `steps` shows
  // when the closing really asks or sends.
  const step = <Result>(name: string, result: Result) =>
    defer(() => {
      steps.push(name);
      return of(result);
    });
  // The spy also keeps the call's arguments, which the last check searches for the note.
  const post = vi.spyOn(Network, 'post').mockImplementation(() => step('request', {}) as never);
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'grid_v5',
    base: 'ETH',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { status: 'running' },
  }) as ExchangeOrder;
  const outcome = await cancelSingleOrder(bot, {
    askCloseNote: () => step('word', 'The dip is over'),
    choose: () => step('sheet', BotOrderCloseModel.TO_QUOTE),
    // Takes the place of the default `reportClosing`, so the outcome is only returned.
    onOutcome: () => {},
  });
  expect(outcome).toMatchObject({ status: 'accepted' });
  // "word" is the note, "sheet" the closing sheet.
  expect(steps).toEqual(['word', 'sheet', 'request']);
  expect(JSON.stringify(post.mock.calls[0]?.[0])).toContain('"close_note":"The dip is over"');
});

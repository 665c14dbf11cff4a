import { expect, test } from 'vitest';
import type { JsonObject } from '../../market/wire';
import { checkBooks } from './forTests';
import { at, endedByStop, openStopCase } from './stopsForTests';

/** Changes that restart the watch of the stops, but not the delay. */
const changesDuringDelay: Record<string, [action: string, body: JsonObject]> = {
  'long grid': ['transfer', { type: 'margin', direction: 'in', amount: '10' }],
  'grid with a loss in dollars': ['adjust_params', { quote_investment: '100' }],
  hedge: ['trigger_price', { list: [{ trend: 'all', type: 'stop-profit', value: at(1.3), direction: '1' }] }],
  'futures martingale': ['trigger_price', { list: [{ type: 'stop-profit', value: at(1.3) }] }],
  'spot grid': ['transfer', { type: 'investment', direction: 'in', amount: '1000' }],
};

test.each(Object.entries(changesDuringDelay))(
  'the delayed stop-loss of a %s counts on while the bot changes, and from 0 after the price has returned',
  (name, [action, body]) => {
    const { exchange, bot, act, setStop, step, reachStop } = openStopCase(name);
    // `step` takes three seconds.
    const wait = (seconds: number) => {
      for (let i = 0; i < seconds; i += 3) step(1);
    };
    setStop({ delay: 30 });
    reachStop();
    wait(15);
    // The price returns, so that the delay starts again with the next fall.
    step(1.06);
    step(1 / 1.06);
    wait(18);
    act(action, body);
    wait(6);
    // 27 of the 30 seconds have passed since the last fall.
    expect(bot.status).toBe('open');
    wait(6);
    expect(bot).toMatchObject(endedByStop);
    checkBooks(exchange);
  },
);

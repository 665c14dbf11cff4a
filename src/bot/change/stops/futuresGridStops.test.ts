/*
 * Builds the entry from the bot's record alone, without sending a request, and checks which price
 * fields it blanks for each trend.
 */
import { beforeEach, expect, test } from 'vitest';
import { botOf } from '@/bot/futuresGrid/gridsForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { clearedStop } from './futuresGridStops';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('removes both stop-losses of a neutral grid, and the only one of others', () => {
  expect(clearedStop(botOf({ trend: 'no_trend' }), 'stop-loss')).toMatchObject({
    value: '',
    stop_high_price: '',
  });
  // The key itself has to be missing: an empty `stop_high_price` would also fail here.
  expect(clearedStop(botOf({ trend: 'long' }), 'stop-loss')).not.toHaveProperty('stop_high_price');
});

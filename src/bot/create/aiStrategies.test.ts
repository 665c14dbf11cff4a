/*
 * Checks that a lost connection reaches the subscriber of `requireAIStrategyWithSymbol`.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { requireAIStrategyWithSymbol } from './aiStrategies';

test('a failed request for a suggestion is an error, not a missing suggestion', async () => {
  // No server listens on this port.
  setDependenciesForTests('http://127.0.0.1:9');
  // Undefined stands for "no suggestion", so resolving with it would fail here.
  await expect(firstValueFrom(requireAIStrategyWithSymbol('velkor', 'BTC', 'USDT'))).rejects.toBeTruthy();
});

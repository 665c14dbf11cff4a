import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { requireAIStrategyWithSymbol } from './aiStrategies';

test('a grid that could not be asked for is not told as none', async () => {
  // Nobody answers there.
  setDependenciesForTests('http://127.0.0.1:9');
  await expect(firstValueFrom(requireAIStrategyWithSymbol('velkor', 'BTC', 'USDT'))).rejects.toBeTruthy();
});

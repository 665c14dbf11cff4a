import { renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { botOf } from '@/bot/futuresGrid/gridsForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { useReducePositionDetailInfo } from './reduce';

test('the preview needs a current price for a conditional reduction only', async () => {
  setDependenciesForTests('http://127.0.0.1:9');
  const get = vi.spyOn(Network, 'get').mockReturnValue(of({ max_amount: '1', check_result: true }));
  // No price has been received for this bot, so it is unknown whether the price must rise or fall to the condition.
  const bot = botOf({});
  const conditional = renderHook(() => useReducePositionDetailInfo(bot, { amount: '1', condition: '150' }));
  const immediate = renderHook(() => useReducePositionDetailInfo(bot, { amount: '1' }));
  await waitFor(() => expect(immediate.result.current.info).toMatchObject({ max_amount: '1' }));
  expect(conditional.result.current.info).toBeUndefined();
  expect(get).toHaveBeenCalledOnce();
});

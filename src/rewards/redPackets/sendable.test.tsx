import { renderHook } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { useLimitAmount } from './sendable';

test('a maximum of 0 means no limit', async () => {
  setDependenciesForTests('http://127.0.0.1:1');
  vi.spyOn(Network, 'getCDN').mockReturnValue(of({ default: { min: '1', max: '0' } }) as never);
  const { result } = renderHook(useLimitAmount);
  await vi.waitFor(() => expect(result.current.default).toEqual({ min: '1' }));
});

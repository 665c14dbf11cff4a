import { renderHook } from '@testing-library/react';
import { act } from 'react';
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountService } from '../../../client/AccountService';
import { useAntiPhishing } from './useAntiPhishing';

test('the word is asked for while the page needs it, and forgotten when it cannot be read', () => {
  const replies: Subject<{ data: unknown }>[] = [];
  vi.spyOn(AccountService, 'getAntiPhishing').mockImplementation(() => {
    const reply = new Subject<{ data: unknown }>();
    replies.push(reply);
    return reply;
  });
  const { result, rerender } = renderHook(useAntiPhishing, { initialProps: false });
  expect([result.current, replies.length]).toEqual([{ loading: true }, 0]);

  rerender(true);
  act(() => replies[0]?.next({ data: 'bluebird' }));
  expect(result.current).toEqual({ data: 'bluebird', loading: false });

  rerender(false);
  expect(replies[0]?.observed).toBe(false);
  rerender(true);
  expect(result.current).toEqual({ data: 'bluebird', loading: true });
  act(() => replies[1]?.error(new Error('offline')));
  expect(result.current).toEqual({ loading: false });
});

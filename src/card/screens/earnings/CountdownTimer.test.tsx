import { act, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { CountdownTimer } from './CountdownTimer';

afterEach(() => void vi.useRealTimers());

test('what is due is asked for until it has come, and then the next one is counted down to', () => {
  vi.useFakeTimers();
  const onEnd = vi.fn();
  const pass = (seconds: number) => act(() => void vi.advanceTimersByTime(seconds * 1000));
  const due = now() + 3000;
  const { rerender } = render(<CountdownTimer targetDate={due} onEnd={onEnd} />);
  pass(2);
  expect(onEnd).not.toHaveBeenCalled();
  pass(1);
  expect(onEnd).toHaveBeenCalledOnce();
  // The servers have not paid yet, and still name the same time.
  pass(20);
  expect(onEnd).toHaveBeenCalledTimes(3);
  rerender(<CountdownTimer targetDate={due + hour} onEnd={onEnd} />);
  pass(60);
  expect(onEnd).toHaveBeenCalledTimes(3);
  expect(screen.getByText(/00.*58.*40/)).toBeTruthy();
});

import { act, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { CountdownTimer } from './CountdownTimer';

afterEach(() => void vi.useRealTimers());

test('calls onEnd repeatedly until there is a new date, then counts down to it', () => {
  vi.useFakeTimers();
  const onEnd = vi.fn();
  const advance = (seconds: number) => act(() => void vi.advanceTimersByTime(seconds * 1000));
  const due = now() + 3000;
  const { rerender } = render(<CountdownTimer targetDate={due} onEnd={onEnd} />);
  advance(2);
  expect(onEnd).not.toHaveBeenCalled();
  advance(1);
  expect(onEnd).toHaveBeenCalledOnce();
  // The servers haven't paid yet and still return the same time.
  advance(20);
  // Two more calls, one every 10 seconds.
  expect(onEnd).toHaveBeenCalledTimes(3);
  rerender(<CountdownTimer targetDate={due + hour} onEnd={onEnd} />);
  advance(60);
  expect(onEnd).toHaveBeenCalledTimes(3);
  // An hour and 3 seconds, less the 83 seconds that have passed.
  expect(screen.getByText(/00.*58.*40/)).toBeTruthy();
});

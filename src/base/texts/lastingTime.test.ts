import { expect, test } from 'vitest';
import { day, hour, minute, second } from '@/network/clock/spans';
import { getOrderLastingTimeShortVersion } from './lastingTime';

test('formats the running time of a bot', () => {
  const ended = { isRunning: false, startTime: 5, endTime: 5 + day + hour + minute + second, label: 'Ran' };
  // The texts aren't loaded here, so `$st` returns their ids.
  const unit = (name: string) => `1grid_order_lasting_${name}`;
  const fullText = ['Ran', unit('day'), unit('hour'), unit('minute')];
  expect(getOrderLastingTimeShortVersion(ended)).toBe(fullText.join(' '));
  expect(getOrderLastingTimeShortVersion({ ...ended, withSeconds: true })).toBe(
    [...fullText, unit('second')].join(' '),
  );
  // Without minutes, as it is longer than a day.
  expect(getOrderLastingTimeShortVersion({ ...ended, isRough: true })).toBe(fullText.slice(0, 3).join(' '));
  // An end before the start counts as no time.
  expect(getOrderLastingTimeShortVersion({ ...ended, endTime: 0 })).toBe('Ran 0grid_order_lasting_minute');
  expect(getOrderLastingTimeShortVersion({ ...ended, startTime: Number.NaN })).toBe('Ran --');
  expect(getOrderLastingTimeShortVersion({ ...ended, isRunning: true, isWaiting: true })).toBe(
    'grid_order_isnot_running',
  );
});

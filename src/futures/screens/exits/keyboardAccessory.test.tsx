import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import type { PositionToExit } from '@/futures/exits/PositionToExit';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { Constants } from '@/platform/build/constants';
import { ExitInput } from './ExitInput';

// Browsers have no `InputAccessoryView`.
vi.mock('react-native', async (load) => {
  const native = await load<typeof import('react-native')>();
  return { ...native, InputAccessoryView: native.View };
});
afterEach(() => vi.restoreAllMocks());

const positionToExit = (latest?: string): PositionToExit => ({
  symbol: pairForTests('BTC.PERP/USDT', { precision: 1 }),
  coin: 'USDT',
  margin: '100',
  isLong: true,
  openQuantity: '0.1',
  latest,
  prices: { LASTPRICE: latest },
  // Not relevant for the latest price.
  returnAt: () => new SafeDecimal(0),
  priceAt: () => new SafeDecimal(0),
});
const exit = { mode: 'tp', by: 'price', value: '' } as const;
const show = (latest?: string) => {
  const onChange = vi.fn();
  const { unmount } = render(
    <ExitInput
      exit={exit}
      positionToExit={positionToExit(latest)}
      onChange={onChange}
      label="Close at"
      isError={false}
    />,
  );
  return { onChange, unmount };
};

test('the bar above the iPhone keyboard inserts the latest price once it is known', async () => {
  vi.spyOn(Constants, 'isIos', 'get').mockReturnValue(true);
  const { onChange, unmount } = show('68000.5');
  await userEvent.click(screen.getByRole('button', { name: 'Latest price: 68,000.5' }));
  expect(onChange).toHaveBeenCalledWith({ by: 'price', value: '68000.5' });
  unmount();
  show();
  expect(screen.getByRole('button', { name: 'Latest price: --' })).toHaveProperty('disabled', true);
});

test('other phones have no bar above the keyboard', () => {
  show('68000.5');
  expect(screen.queryByRole('button', { name: /Latest price/ })).toBeNull();
});

import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useLatestRounds } from '@/bot/detail/records/useLatestRounds';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useBotPosition } from './useBotPosition';

vi.mock('@/bot/detail/records/useLatestRounds');

const roundOf = (base: string, isFinished = false) => ({
  round: '1',
  base,
  quote: 'USDT',
  time: 1,
  startTime: 1,
  isFinished,
  trades: [],
});

const bot = convertToExchangeOrder({
  hm_order_id: '1',
  hm_order_type: 'smart_copy',
  base: 'BTC',
  quote: 'USDT',
  status: 'open',
  hm_order_data: {
    market: 'spot',
    coins: [
      { base: 'BTC', current_base_amount: '1' },
      { base: 'ETH', current_base_amount: '2' },
    ],
  },
}) as ExchangeOrder;

// Rounds of different coins can have the same number.
test.each([
  ['the one that is still open', [roundOf('ETH', true), roundOf('BTC')], undefined, 'BTC'],
  ['the one that the user saw', [roundOf('ETH'), roundOf('BTC')], roundOf('BTC'), 'BTC'],
  ['none once it has closed', [roundOf('ETH'), roundOf('BTC', true)], roundOf('BTC'), undefined],
])('returns %s of several positions', (_, rounds, seen, expected) => {
  vi.mocked(useLatestRounds).mockReturnValue({ data: rounds } as unknown as ReturnType<
    typeof useLatestRounds
  >);
  const { result } = renderHook(() => useBotPosition(bot, true, seen));
  expect(result.current.position?.base).toBe(expected);
});

// The page contains only the latest rounds, here of ETH.
test.each([
  ['a coin that the bot holds has no round on the page', undefined, false],
  ['that coin is the one that the user saw', roundOf('BTC'), false],
  ['the user saw the other one, which is closed', roundOf('ETH'), true],
])('knows whether the position is closed if %s', (_, seen, isKnown) => {
  vi.mocked(useLatestRounds).mockReturnValue({ data: [roundOf('ETH', true)] } as unknown as ReturnType<
    typeof useLatestRounds
  >);
  const { result } = renderHook(() => useBotPosition(bot, true, seen));
  expect(result.current).toMatchObject({ position: undefined, isKnown });
});

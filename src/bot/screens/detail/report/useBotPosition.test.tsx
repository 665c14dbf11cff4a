import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { Round } from '@/bot/detail/records/rounds';
import { useLatestRounds } from '@/bot/detail/records/useLatestRounds';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useBotPosition } from './useBotPosition';

vi.mock('@/bot/detail/records/useLatestRounds');

// A round lasts from opening a position in a coin to closing it. Rounds of different coins can have the same number.
const commonFields = { round: '1', quote: 'USDT', time: 1, startTime: 1, trades: [] };
const openRound = (base: string) => ({ ...commonFields, base, isFinished: false });
const closedRound = (base: string) => ({ ...commonFields, base, isFinished: true });

/** Has positions in two coins. */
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

const positionIn = (rounds: readonly Round[], selected?: Round) => {
  vi.mocked(useLatestRounds).mockReturnValue({ data: rounds } as unknown as ReturnType<
    typeof useLatestRounds
  >);
  const { result } = renderHook(() => useBotPosition(bot, { isVisible: true, selected }));
  return result.current;
};

test.each([
  ['the open position', [closedRound('ETH'), openRound('BTC')], undefined, 'BTC'],
  ['the selected position', [openRound('ETH'), openRound('BTC')], openRound('BTC'), 'BTC'],
  [
    'none if the selected one has closed',
    [openRound('ETH'), closedRound('BTC')],
    openRound('BTC'),
    undefined,
  ],
])('of several coins, returns %s', (_, rounds, selected, expected) => {
  expect(positionIn(rounds, selected).position?.base).toBe(expected);
});

// The bot holds BTC, but only a round of ETH is loaded. So the BTC position may be open.
test.each([
  ['unknown whether any position is open', undefined, false],
  ['unknown whether the BTC position is open', openRound('BTC'), false],
  ['known that the ETH position has closed', openRound('ETH'), true],
])('without the round of a held coin, it is %s', (_, selected, isKnown) => {
  expect(positionIn([closedRound('ETH')], selected)).toMatchObject({ position: undefined, isKnown });
});

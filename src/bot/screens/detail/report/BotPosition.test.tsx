/*
 * Renders a bot's open position with a mocked position hook and checks that the button for closing
 * it is offered only while the bot's status allows it.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { BotPosition } from './BotPosition';
import { useBotPosition } from './useBotPosition';

vi.mock('./useBotPosition');

test.each([
  ['open', 1],
  // The bot closes its position itself.
  ['canceling', 0],
])('offers to close the position of a bot with the status "%s": %i', (status, count) => {
  const position = { base: 'BTC', quote: 'USDT', amount: 1, average: 100 };
  vi.mocked(useBotPosition).mockReturnValue({ position, isKnown: true } as ReturnType<typeof useBotPosition>);
  // The conversion isn't mocked, so the state that decides about the button is derived from the
  // raw `status` here.
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'smart_copy',
    base: 'BTC',
    quote: 'USDT',
    status,
    hm_order_data: { status: 'running' },
  }) as ExchangeOrder;
  render(<BotPosition bot={bot} isVisible />);
  // `queryAllByRole` returns an empty array if nothing matches, so one assertion covers both 1 and
  // 0. `getAllByRole` would throw in the second case.
  expect(screen.queryAllByRole('button', { name: 'Close position' })).toHaveLength(count);
});

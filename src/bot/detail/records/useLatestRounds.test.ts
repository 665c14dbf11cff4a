import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { latestRounds } from './useLatestRounds';

const roundOf = (base: string, isFinished = false) => ({
  round: '1',
  base,
  quote: 'USDT',
  time: 0,
  startTime: 0,
  isFinished,
  trades: [],
});

// ETH has no running round, as its balance is 0. Without `is_multi`, only the first page of all rounds is requested.
test.each([
  [true, ['SOL', 'DOGE']],
  [false, ['SOL']],
])('finds the running round of each coin (several coins: %s)', async (is_multi, found) => {
  const coins = [
    { base: 'SOL', current_base_amount: '2' },
    { base: 'ETH', current_base_amount: '0' },
    { base: 'DOGE', current_base_amount: '100' },
  ];
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'martingale',
    hm_order_data: { is_multi, coins },
  });
  if (!bot) throw new Error('This is no bot');
  // That page (`base` is undefined) contains only rounds of SOL, which is traded often.
  const latest = latestRounds(bot, (_bot, _token, base = 'SOL') =>
    of({ records: [roundOf(base), roundOf(base, true)], next: '2' }),
  );
  const running = (await firstValueFrom(latest)).filter(({ isFinished }) => !isFinished);
  expect(running.map(({ base }) => base)).toEqual(found);
});

test('finds an older position of copied signals behind a page with newer rounds of another coin', async () => {
  const copy = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'smart_copy',
    hm_order_data: {
      market: 'spot',
      coins: [
        { base: 'SOL', current_base_amount: '0' },
        { base: 'ETH', current_base_amount: '2' },
      ],
    },
  });
  if (!copy) throw new Error('This is no bot');
  const pages = [[roundOf('SOL', true)], [roundOf('SOL', true), roundOf('ETH')], [roundOf('ETH', true)]];
  const fetchRounds = vi.fn((_bot: unknown, token = '0') =>
    of({ records: pages[Number(token)] ?? [], next: String(Number(token) + 1) }),
  );
  const latest = await firstValueFrom(latestRounds(copy, fetchRounds));
  expect(latest.filter(({ isFinished }) => !isFinished).map(({ base }) => base)).toEqual(['ETH']);
  expect(fetchRounds).toHaveBeenCalledTimes(2);
});

import { beforeEach, expect, test, vi } from 'vitest';
import { toast } from '@/component/toast/toast';
import { processCreateOrderError } from './processCreateOrderError';

vi.mock('@/component/toast/toast', () => ({ toast: vi.fn() }));
beforeEach(() => vi.mocked(toast).mockReset());

const tooSmall = 'V_TRADING_BOT_FIX_NUM_TOO_LARGER_TO_TAKE_LAST_ORDER';

test.each([
  ['futures_martingale', { code: 40000300 }, 'bot.mtg.futures.check.error.not.open'],
  ['futures_martingale', { code: -1, reason: tooSmall }, 'bot.mtg.futures.check.error.price.small.zero'],
  ['future_grid_v4', { code: 40000300 }, 'trade_error_unknown'],
] as const)('a %s that is refused with %j says why', (type, error, text) => {
  // Texts that aren't loaded read as their ids.
  processCreateOrderError({}, type, { message: 'raw', ...error });
  expect(toast).toHaveBeenCalledExactlyOnceWith(text, 4000);
});

import { beforeEach, expect, test, vi } from 'vitest';
import { loadRejectionTexts, registerRejections } from '@/base/error/rejectionTexts';
import { showErrorToast, toast } from '@/component/toast/toast';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { processCreateOrderError } from './processCreateOrderError';

vi.mock('@/component/toast/toast', () => ({ showErrorToast: vi.fn(), toast: vi.fn() }));
beforeEach(() => vi.resetAllMocks());

/** The price of the last safety order would be below 0. */
const negativePrice = 'V_TRADING_BOT_FIX_NUM_TOO_LARGER_TO_TAKE_LAST_ORDER';

// Code 40000300 has a text of its own for futures martingales only.
test.each([
  ['futures_martingale', { code: 40000300 }, 'bot.mtg.futures.check.error.not.open'],
  ['futures_martingale', { code: -1, reason: negativePrice }, 'bot.mtg.futures.check.error.price.small.zero'],
  ['future_grid_v4', { code: 40000300 }, 'trade_error_unknown'],
] as const)('explains the rejection of a %s with %j', (type, error, text) => {
  // Texts aren't loaded, so their ids are shown.
  const rejection = { message: 'raw', ...error };
  // The request would only provide the names of the coins, which these texts don't contain.
  processCreateOrderError({}, type, rejection);
  expect(showErrorToast).toHaveBeenCalledExactlyOnceWith(rejection, text);
});

test.each([
  ['the account', {}, 'USDT', true],
  ['a lead bot', { leadingBot: '7' }, 'USDT', false],
  ['demo money', {}, VIRTUAL_CURRENCY, false],
])(
  'offers a deposit only if a missing balance is that of the account: %s',
  async (_, request, quote, isOffered) => {
    registerRejections(async () => await import('@/change/rejections/rejections'));
    await loadRejectionTexts();
    processCreateOrderError(request, 'future_grid_v4', { code: -2010, message: 'too little' }, 'BTC', quote);
    expect(showErrorToast).toHaveBeenCalledTimes(Number(isOffered));
    expect(toast).toHaveBeenCalledTimes(Number(!isOffered));
  },
);

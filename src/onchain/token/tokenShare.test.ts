// @vitest-environment happy-dom -- Node can't load Expo's packages.
import { beforeAll, expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { tokenShareTitle } from './tokenShare';

// The expected messages are whole English sentences, so the texts have to be loaded before `$st`
// is called in a case.
beforeAll(() => loadTexts());

/**
 * Both trade counts are NaN, which stands for unknown. They are filtered out before adding, so the
 * sum is 0 and the message leaves trades out.
 */
const priced = {
  symbol: 'FROG',
  price: '0.5',
  /** Price change within a day, in percent. */
  price_24h: '12.5',
  /** Number of purchases and sales by successful wallets. */
  smart_buy_24h: NaN,
  smart_sell_24h: NaN,
};
/**
 * `price_24h` stays at 12.5, so these cases show that a known change isn't mentioned without a
 * price.
 */
const unpriced = { ...priced, price: 'NaN' };

test.each([
  [
    'the price and all trades',
    { ...priced, smart_buy_24h: 2, smart_sell_24h: 3 },
    'FROG is at $0.5, up in a day (+12.50%). Successful wallets traded it 5 times.',
  ],
  [
    'only the price if no trades are known',
    { ...priced, price_24h: '-1' },
    'FROG is at $0.5, down in a day (-1.00%).',
  ],
  ['an unchanged price as up', { ...priced, price_24h: '0' }, 'FROG is at $0.5, up in a day (+0.00%).'],
  ['no price without its change', { ...priced, price_24h: 'NaN' }, 'Have a look at FROG on the chain.'],
  [
    'only the trades if the price is unknown',
    { ...unpriced, smart_buy_24h: 1, smart_sell_24h: 0 },
    'Successful wallets traded FROG once in a day.',
  ],
  [
    'purchases even if the number of sales is unknown',
    { ...unpriced, smart_buy_24h: 12 },
    'Successful wallets traded FROG 12 times in a day.',
  ],
  ['only the name if nothing is known', unpriced, 'Have a look at FROG on the chain.'],
])('the message for sharing a token mentions %s', (_, token, message) => {
  // Simple formatters keep the expected texts independent of the app's number formats. `percent`
  // turns 12.5 into "+12.50%" and 0 into "0.00%", to which `tokenShareTitle` itself adds the plus.
  const format = {
    price: (value: unknown) => `$${String(value)}`,
    // Like the app's format, without a sign for 0.
    percent: (value: unknown) => `${Number(value) > 0 ? '+' : ''}${Number(value).toFixed(2)}%`,
  };
  expect(tokenShareTitle(token, $st, format).trim()).toBe(message);
});

/*
 * Sends typed prices through both conversions, to the traded price and back.
 */
import { expect, test } from 'vitest';
import { parseInputPriceToReal } from './inputPrice';
import { parsePriceForMode } from './parsePriceForMode';

test.each(['60000.1', '69999.97', '3'])(
  'displays a typed price of %s unchanged, though it is traded inverted',
  (typed) => {
    // 16 decimals keep 12 significant digits of 1 ÷ 60,000.1, enough to restore the typed cents.
    const traded = parseInputPriceToReal(typed, 16, 'coin_margin');
    expect(parsePriceForMode(traded, { precision: 2 }, 'coin_margin')).toBe(typed);
  },
);

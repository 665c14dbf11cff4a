import { expect, test } from 'vitest';
import { formatText, loadFormats } from './formatText';

// The first letter determines the direction. Arabic texts that begin with a value or a Latin word need a mark before it.
test.each([
  ['ar', '{amount} بسعر {price}', '\u200F1 BTC بسعر 2 USDT'],
  ['ar', 'بسعر {price}', 'بسعر 2 USDT'],
  ['ar', 'PnL المغلق', '\u200FPnL المغلق'],
  ['en', '{amount} at {price}', '1 BTC at 2 USDT'],
])('in %s, "%s" gets the direction of its language', (locale, text, shown) =>
  expect(formatText(text, locale, { amount: '1 BTC', price: '2 USDT' })).toBe(shown),
);

test.each([
  // Numbers are formatted before, and isolated from the text around them.
  ['بسعر {price} USDT', { price: '\u20662.50\u2069' }, 'بسعر \u20662.50 USDT\u2069'],
  ['بسعر {price} {coin}', { price: '--', coin: '1INCH' }, 'بسعر \u2066-- 1INCH\u2069'],
  ['أُرسل إلى {account}', { account: '+353 *** 12' }, 'أُرسل إلى \u2066+353 *** 12\u2069'],
  ['{days} أيام', { days: '\u20667\u2069' }, '\u200F\u20667\u2069 أيام'],
])(
  'in Arabic, "%s" keeps amounts in front of their units, and masked values in their order',
  (text, values, shown) => expect(formatText(text, 'ar', values)).toBe(shown),
);

test.each([
  ['en', 'For {days} days'],
  ['en', 'For {days, number} days'],
  ['en', 'For {days, plural, one {# day} other {# days}}'],
  ['ru', 'For {days, plural, one {# day} other {# days}}'],
])('in %s, "%s" shows "--" for unknown numbers', async (locale, text) => {
  await loadFormats();
  expect(formatText(text, locale, { days: Number.NaN })).toBe('For -- days');
});

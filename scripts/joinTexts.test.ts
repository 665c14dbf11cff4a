import { expect, test } from 'vitest';
import { findChanged, joinTexts } from './joinTexts';

test('returns the placeholders of each text, and falls back to English', () => {
  const { packs, values, problems } = joinTexts({
    'src/wallet/texts/de.json': { withdraw_min: 'Mindestens {min} {coin}' },
    'src/wallet/texts/en.json': {
      withdraw_min: 'At least {min, number} {coin}',
      orders: '{n, plural, one {an order} other {# orders of {coin}}}',
      done: 'Done',
    },
  });
  expect(problems).toEqual([]);
  expect(packs.de?.wallet).toMatchObject({ withdraw_min: 'Mindestens {min} {coin}', done: 'Done' });
  expect(Object.fromEntries(values.get('withdraw_min') ?? [])).toEqual({
    min: 'number',
    coin: 'string | number',
  });
  expect(Object.fromEntries(values.get('orders') ?? [])).toEqual({ n: 'number', coin: 'string | number' });
  expect(values.get('done')?.size).toBe(0);
});

test('the sister edition uses the texts of its language, except for those it overrides', () => {
  const { packs } = joinTexts({
    'src/app/texts/en.json': { home: 'Home', trade: 'Trade', earn: 'Earn' },
    'src/app/texts/zh-CN.json': { home: '首页', trade: '交易' },
    'src/app/texts/zh-CN.dunra.json': { trade: '买卖' },
  });
  // "first" contains the texts of the first page, such as those of `src/app`.
  expect(packs['zh-CN.dunra']?.first).toEqual({ home: '首页', trade: '买卖', earn: 'Earn' });
  // An edition without texts of its own gets no pack.
  expect(packs['zh-TW.dunra']).toBeUndefined();
});

test('reports English texts that changed after their translation, until they are marked as translated', () => {
  // Ids that exist in all languages. `marks` are hashes of the English texts when they were translated.
  const all = new Set(['home', 'trade']);
  const before = findChanged({ home: 'Home', trade: 'Trade' }, all, {});
  expect(before.changed).toEqual([]);
  const texts = { home: 'Start', trade: 'Trade', earn: 'Earn' };
  const after = findChanged(texts, all, before.marks);
  expect(after.changed).toEqual(['home']);
  expect(findChanged(texts, all, after.marks).changed).toEqual(['home']);
  // `npm run texts -- --translated` passes no marks, so that all translations count as up to date.
  expect(findChanged(texts, all, findChanged(texts, all, {}).marks).changed).toEqual([]);
  // While a new language is incomplete, no id exists in all languages. The stored marks still count.
  expect(findChanged(texts, new Set(), before.marks)).toEqual(after);
});

test.each([
  [
    'an id of two areas',
    { 'src/a/texts/en.json': { x: 'X' }, 'src/b/texts/en.json': { x: 'Y' } },
    /"x" stands in/,
  ],
  ['a text without English', { 'src/a/texts/de.json': { x: 'X' } }, /"x" has no English text/],
  [
    'a value that English lacks',
    { 'src/a/texts/en.json': { x: '{coin}' }, 'src/a/texts/de.json': { x: '{coinn}' } },
    /uses {coinn}/,
  ],
  ['a Latin letter in a Russian word', { 'src/a/texts/en.json': { x: 'Pусский' } }, /mixes two scripts/],
  ['a broken text', { 'src/a/texts/en.json': { x: '{coin' } }, /can't be read/],
])('reports %s with the name of the file', (_, files, problem) => {
  expect(joinTexts(files).problems).toEqual([expect.stringMatching(problem)]);
});

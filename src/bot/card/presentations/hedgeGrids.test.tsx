/*
 * Checks how hedges are presented: their tags, tips, ranges, and whether they wait or have a known
 * start. Each test builds a bot from overrides for its long and short side. Sides without
 * overrides have a range of 100 to 200, on which the expected warnings rely.
 */
import { expect, test } from 'vitest';
import { cardOf, createBot, side } from '@/bot/card/botCardForTests';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { presentationOf, tagsOf } from '@/bot/card/presentations';
import { isStartKnown } from '@/bot/card/runningPeriod';
import type { Data } from '@/network/answer/fields';

test('a hedge is waiting only while both grids wait, and shows their trigger prices', () => {
  const waits = { condition: '70', condition_triggered: false };
  const one = createBot('future_hedge_grid', { long: side('long', waits), short: side('short') });
  const bothWaiting = createBot('future_hedge_grid', {
    long: side('long', waits),
    short: side('short', waits),
  });
  expect([one, bothWaiting].map(isAwaitingTrigger)).toEqual([false, true]);
  // 150 lies within the default range, so the hint for the long side is the only tip.
  expect(cardOf(one, 150).tips).toEqual(['Long: waits for a price of 70']);
});

test('the start of a hedge is known if one of its grids had no trigger price', () => {
  const triggered = { condition: '70', condition_triggered: true };
  // The long side is triggered in both cases, so the short side alone decides the result.
  const startsOf = (short: Data) =>
    isStartKnown(
      createBot('future_hedge_grid', { long: side('long', triggered), short: side('short', short) }),
    );
  expect([startsOf({}), startsOf(triggered)]).toEqual([true, false]);
});

// Equal leverages merge into one text, while different ones are joined, long side first.
test.each([
  ['2', '2x'],
  ['10', '2x / 10x'],
])('a hedge with leverages of 2 and %s is tagged "%s"', (leverage, text) => {
  const hedge = createBot('future_hedge_grid', {
    long: side('long', { leverage: '2' }),
    short: side('short', { leverage }),
  });
  expect(tagsOf(hedge).map((tag) => tag.text)).toEqual(['Long', 'Short', text]);
});

test('warns of a price that has left the ranges of a hedge on different sides', () => {
  const hedge = createBot('future_hedge_grid', {
    long: side('long', { top: '300', bottom: '200' }),
    short: side('short'),
  });
  // 250 is within 200 to 300 but above the short side's 200. 350 is above both ranges, which gives
  // one shared warning.
  expect(cardOf(hedge, 250).tips).toEqual(['Short: the price is above the range']);
  expect(cardOf(hedge, 350).tips).toEqual(['The price is above the range']);
  const apart = createBot('future_hedge_grid', {
    long: side('long', { top: '300', bottom: '240' }),
    short: side('short'),
  });
  // 220 is below 240 and above 200. As the sides differ, each gets its own warning.
  expect(cardOf(apart, 220).tips).toEqual([
    'Long: the price is below the range',
    'Short: the price is above the range',
  ]);
});

// A price of exactly 100 is still inside, as the limits belong to the range. The paused side gets
// no warning at 90, although a running one does.
test.each([
  ['one side', { long: side('long') }, 90, ['Long: the price is below the range']],
  ['both sides', { long: side('long'), short: side('short') }, 210, ['The price is above the range']],
  ['inside', { long: side('long'), short: side('short') }, 100, []],
  ['a paused side', { long: side('long', { status: 'paused' }) }, 90, []],
])('warns of each running grid of a hedge whose range the price has left: %s', (_, data, price, tips) => {
  const found = cardOf(createBot('future_hedge_grid', data), price).tips ?? [];
  expect(found).toEqual(tips);
});

test('a copied hedge does not show ranges that its leader hides', () => {
  const figures = (data: Data, more: Data) => {
    const hedge = createBot('future_hedge_grid', { ...data, long: side('long') }, more);
    return presentationOf(hedge)
      ?.figures(hedge)
      .find(({ title }) => title === 'Long range')?.value;
  };
  const copy = { copy_type: 'copy_trade', copy_from: '5' };
  // The ranges are hidden only if both conditions meet: the flag is set, and the bot is a copy.
  // The flag alone leaves them visible.
  expect(figures({ parameter_hidden: true }, copy)).toBe('Hidden by the leader');
  expect(figures({ parameter_hidden: true }, {})).toBe('100 – 200');
});

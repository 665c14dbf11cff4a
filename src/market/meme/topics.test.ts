/*
 * Checks the plain functions behind the topic list: grouping by tag, titles, one pair per coin,
 * and average price moves. No hook is rendered, so catalogue pairs and price changes are passed in
 * directly.
 */
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { topicTitleOf } from './SnarlowUtils';
import { pickPairPerCoin, symbolsByTopic, topicMovesOf } from './useMemeTopics';

const [a, b] = ['snarlow_topic_a', 'snarlow_topic_b'];
const first = pairForTests('A/USDT', { tags: ['snarlow', a, b] });
// Belongs to topic b only: "gmgn_hot" is deprecated, and tags are case-sensitive.
const second = pairForTests('B/USDT', { tags: ['snarlow_topic_gmgn_hot', b, 'SNARLOW_TOPIC_A'] });

test('groups coins by topic in the order of the catalogue, and derives titles from tags', () => {
  // Spread into an array, because an equality check on maps would ignore the order of the topics.
  expect([...symbolsByTopic([first, second])]).toEqual([
    [a, [first]],
    [b, [first, second]],
  ]);
  expect(topicTitleOf('snarlow_topic_big_cats')).toBe('Big cats');
});

test('returns one pair for each coin, preferably in USDT', () => {
  // A/USDT replaces the earlier A/ETH. B has no pair in USDT, so its first one stays.
  const pairs = ['A/ETH', 'A/USDT', 'B/BTC', 'B/ETH'].map((symbol) => pairForTests(symbol));
  expect(pickPairPerCoin(pairs).map(({ symbol }) => symbol)).toEqual(['A/USDT', 'B/BTC']);
});

test('coins without a price count as unchanged, unless no coin has a price', () => {
  const others = [pairForTests('C/USDT'), pairForTests('D/USDT')];
  const changes = new Map([
    ['A/USDT', { changePercent: 0.1 }],
    ['B/USDT', { changePercent: -0.02 }],
  ]);
  const moves = topicMovesOf([first, second, ...others], changes);
  // (0.1 − 0.02 + 0 + 0) ÷ 4 coins.
  expect(moves).toEqual({ average: expect.closeTo(0.02), risen: 1, fallen: 1 });
  // Neither C nor D has an entry in `changes`, so there is no average, rather than one of 0.
  expect(topicMovesOf(others, changes)).toBeUndefined();
});

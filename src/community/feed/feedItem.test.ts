/*
 * Checks how raw feed entries become typed items: one table of entries that parse, one of entries
 * that are dropped, and a test that follows a futures grid to its direction tag. The tables build
 * their rows from the shared `bot` and `offer`, so changing a field of these affects many rows.
 */
import { expect, test } from 'vitest';
import { gridTag } from '@/bot/card/presentations/directionTags';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { parseOrderFeedDiscoverData } from './feedItem';
import { toListedBot } from './listedBot';

/** `rota`: the return as a fraction. */
const bot = { hm_order_id: '12', hm_order_type: 'grid_v5', user_id: '7', bot_name: 'Calm', rota: '0.05' };
/**
 * Built from the configured host, because the parser drops pictures from other hosts.
 */
const image = `${getHostConfig().kolApiHost}/image/1`;
const offer = { title: 'Earn', url: 'EarnOverviewPage', image };

// Columns: title, type, raw data, expected key, expected part of the parsed data. The key joins
// type and id, so a post with `feed_id` "f1" gets "trading_bot_feed/f1".
test.each([
  [
    'a bot',
    'trading_bot',
    bot,
    'trading_bot/12',
    // "NaN" stands for a missing amount.
    { id: '12', name: 'Calm', returnRate: 0.05, copiedAmount: 'NaN' },
  ],
  [
    'a bot that the user copies',
    'trading_bot',
    { ...bot, is_copy_trade: true },
    'trading_bot/12',
    { isCopied: true },
  ],
  [
    'a bot whose name contains characters that reverse the text',
    'trading_bot',
    // Reversed, the name would begin with a return of "+12%".
    { ...bot, bot_name: '\u202E%21+ Calm' },
    'trading_bot/12',
    { name: '%21+ Calm' },
  ],
  [
    'a post about a bot',
    'trading_bot_feed',
    { feed_id: 'f1', user_id: '7', content: 'Hi', trading_bot_data: bot },
    'trading_bot_feed/f1',
    { post: { text: 'Hi', attached: { bot: { id: '12', type: 'grid_v5' } } }, bot: { id: '12' } },
  ],
  [
    'an action of a leader whose bot has an unknown type',
    'trading_bot_feed',
    { feed_id: 'f1', user_id: '7', action: 'close', trading_bot_data: { ...bot, hm_order_type: 'new' } },
    'trading_bot_feed/f1',
    { isLeader: true, bot: undefined },
  ],
  [
    'an offer, without a picture from another host',
    'activity',
    { ...offer, image: 'https://spy.example/1.png', is_live: true },
    'activity/EarnOverviewPage/Earn',
    { title: 'Earn', image: undefined, isLive: true },
  ],
  [
    'several offers, without those that have no title',
    'activity_list',
    [offer, { title: '' }],
    'activity_list/Earn',
    [{ title: 'Earn', image }],
  ],
  [
    'an offer with a bot',
    'special',
    { ...offer, trading_bot_data: bot },
    'special/12',
    { bot: { id: '12' } },
  ],
  ['an expert', 'kol_info', { user_id: '7', follow_num: 3 }, 'kol_info/7', { followers: 3, isExpert: true }],
])('parses %s', (_, type, data, key, expected) => {
  // Compares only the fields that a row names; one expected as `undefined` fails if the parser
  // gives it a value.
  expect(parseOrderFeedDiscoverData({ type, data })).toMatchObject({ key, type, data: expected });
});

// The rows fail at different steps: "constructor" is inherited by the parser table, so only the
// check for own properties rejects it, while the empty list reaches its parser and yields no
// promotions.
test.each([
  ['an unknown type', 'quiz', { id: 1 }],
  ['a bot of an unknown kind', 'trading_bot', { ...bot, hm_order_type: 'grid_v99' }],
  ['a special offer without its bot', 'special', offer],
  ['an empty list of offers', 'activity_list', []],
  ['nothing', 'trading_bot', undefined],
  ['a type named like a property of all objects', 'constructor', bot],
])('drops %s', (_, type, data) => {
  // `undefined`, not an exception, lets the feed skip one bad entry and keep the others.
  expect(parseOrderFeedDiscoverData({ type, data })).toBeUndefined();
});

test('shows a hedged grid as hedged, whatever its trend', () => {
  const tagOf = (custom_type?: string) => {
    // Without a `base` there is no displayed pair, so the trend comes straight from the record.
    const grid = { ...bot, hm_order_type: 'future_grid_v4', trend: 'short', custom_type };
    const { trend, customType } = toListedBot(grid) ?? {};
    return trend && gridTag(trend, customType).text;
  };
  // All three grids are "short", so the differing last tag can only come from `custom_type`.
  expect([tagOf(), tagOf('normal'), tagOf('hedging')]).toEqual([
    'bot_card_short',
    'bot_card_short',
    'bot_card_hedged',
  ]);
});

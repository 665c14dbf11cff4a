/*
 * Checks how records from the server become posts, and which languages a feed requests. Most cases
 * pass plain objects to the converters and compare the result, with emphasis on attachments, links
 * and signals, whose content comes from authors. One case instead takes the output of
 * `writeAttachment` and reads it back, so that both directions stay compatible.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { linkHost } from './openLink';
import { formatKolContentInfo, formatSignalData, readPost, requirePost } from './post';
import { queryLangs } from './postRequests';
import { readAttachments } from './readAttachments';
import { writeAttachment } from './writeAttachment';

/**
 * An order is read only if its `pairs` is an array. For dual investments, the first entry supplies
 * `base` and `currency`.
 */
const pairs = [{ base: 'BTC', quote: 'USDT' }];
/**
 * Post with an attachment. The `order_type` is that of a bot, `activity`, or `structured`: a dual investment, or with an
 * `orderShareId` a dual-investment bot.
 */
const order = (order_type: string, order_id: string, extra: object | string = {}) => ({
  order_params: {
    pairs,
    order_type,
    order_id,
    extra_params: typeof extra === 'string' ? extra : JSON.stringify(extra),
  },
});
/**
 * Links are read from the JSON text in `extra`, outside `order_params`, so they need no order
 * type.
 */
const link = (url: string) => ({ extra: JSON.stringify({ shareUrlInf: { url, urlTitle: 'Safe' } }) });
/**
 * Uses the configured host, because pictures on other hosts make the reader drop the whole
 * activity.
 */
const image = `${getHostConfig().kolApiHost}/image/1`;
/**
 * Has no `invest_tag`, so the reader falls back to `dualCoin`, as the expected result below shows.
 */
const offer = { strike: '60000', expire_time: 5, dual_type: 'DUAL_BASE', dual_quote: 'USDXO' };

// The id `../12` fails because only word characters and hyphens are accepted. An `orderShareId`
// turns a `structured` order into `dualBot` and excludes `dualOrder`. Broken JSON counts as empty
// details, which lack the required terms.
test.each([
  [
    'a bot by its id, ignoring the stated pair',
    order('grid_v5', '12'),
    { bot: { id: '12', type: 'grid_v5' } },
  ],
  ['no bot of an unknown kind', order('grid_v99', '12'), {}],
  ["no bot whose id would change a request's path", order('grid_v5', '../12'), {}],
  [
    'a dual-investment bot with its share id',
    order('structured', '7', { orderShareId: 's7', dual_type: 'DUAL_BASE' }),
    { dualBot: { id: '7', type: 'dual_auto', shareId: 's7' } },
  ],
  [
    'the terms of a dual investment',
    order('structured', 'd1', offer),
    {
      dualOrder: {
        base: 'BTC',
        currency: 'USDT',
        quote: 'USDXO',
        side: 'DUAL_BASE',
        strike: '60000',
        expireTime: 5,
        investTag: 'dualCoin',
      },
    },
  ],
  ['nothing from invalid JSON', order('structured', 'd1', '{"strike'), {}],
  ['nothing without a type', { order_params: { pairs, order_id: '12' } }, {}],
  [
    'an activity with a picture on a trusted host',
    order('activity', '', { image, openType: 'app', value: 'BotRankPage' }),
    { activity: { image, openType: 'app', value: 'BotRankPage' } },
  ],
  [
    'no activity with a picture on another host',
    order('activity', '', { image: 'https://spy.example/1.png', openType: 'app', value: 'BotRankPage' }),
    {},
  ],
  ['a link', link('https://a.example/1'), { link: { url: 'https://a.example/1', title: 'Safe' } }],
  [
    'a link in the normalized form that was checked',
    link(String.raw`https://a.example\@evil.example/`),
    { link: { url: 'https://a.example/@evil.example/', title: 'Safe' } },
  ],
  ['no script', link('javascript:alert(1)'), {}],
])('reads %s', (_, post, attached) => {
  // Compares the whole result, so a row with `{}` also fails if a different kind of attachment is
  // found.
  expect(readAttachments(post)).toEqual(attached);
});

// The strike must be below 1e12 and the time below 8.64e15, so 1e300 fails for both. The quote
// fails because a coin code has at most 16 characters and no spaces.
test.each([{ strike: '1e300' }, { expire_time: 1e300 }, { dual_quote: 'USDT. Call +1 555 0100 to be paid' }])(
  'ignores dual investments with impossible terms: %j',
  (invalidTerms) => {
    // Replaces one term of a valid offer, so that term alone causes the rejection.
    expect(readAttachments(order('structured', 'd1', { ...offer, ...invalidTerms }))).toEqual({});
  },
);

// In the first address, the part before `@` is a user name, not the host. The real host contains a
// Cyrillic letter, which its `xn--` form makes visible.
test.each([
  ['https://www.velkor.com@prize-dr\u0430w.example/sign-in', 'xn--prize-drw-7yh.example'],
  ['https://www.youtube.com/watch', 'youtube.com'],
  ['javascript:alert(1)//www.velkor.com', undefined],
  ['nothing', undefined],
])('the real host of %s is %s', (url, host) => {
  expect(linkHost(url)).toBe(host);
});

// Lists fall back from `note` to `close_note`. The last note of a closed signal has no such
// fallback: without `close_note` it is empty, even if there is a `note`.
test.each([
  [{ signal_status: 'open', note: 'I buy' }, 'I buy', 'I buy'],
  [{ signal_status: 'closed', note: 'I buy', close_note: 'I sell' }, 'I buy', 'I sell'],
  [{ signal_status: 'closed', close_note: 'I sell' }, 'I sell', 'I sell'],
  [{ signal_status: 'closed', note: 'I buy' }, 'I buy', ''],
])('signal %j has the text "%s" in lists, and "%s" as its last note', (record, text, lastNote) => {
  expect(formatSignalData(record)).toMatchObject({ text, signal: { lastNote } });
});

// `undefined` means that the signal is still open, so an open signal's last price isn't its
// closing price. Without a status, having a price decides.
test.each([
  ['open', '2', undefined],
  ['closed', '2', '2'],
  // Closed at an unknown price.
  ['closed', undefined, 'NaN'],
  // The server omits the status.
  [undefined, undefined, undefined],
  [undefined, '2', '2'],
])(
  'signal with the status "%s" and the last price %s has the closing price %s',
  (signal_status, close_price, closePrice) => {
    expect(formatSignalData({ signal_status, close_price }).signal?.closePrice).toBe(closePrice);
  },
);

// Inverting swaps the two coins and moves `.PERP` to the new base. Prices become reciprocals: 1 /
// 0.00002 = 50000 and 1 / 0.000016 = 62500. Being short in USDT priced in BTC is being long in
// BTC.
test('displays signals of coin-margined pairs with inverted prices and direction', () => {
  const signal = {
    base: 'USDT.PERP',
    quote: 'BTC',
    trend: 'short',
    price: '0.00002',
    close_price: '0.000016',
  };
  expect(formatSignalData(signal).signal).toMatchObject({
    base: 'BTC.PERP',
    quote: 'USDT',
    isLong: true,
    price: '50000',
    closePrice: '62500',
  });
});

// The choice for announcements applies to `notice` alone, and if it is empty, the locale is used.
test.each([
  // Recommended posts in either Chinese script are shown to readers of both.
  ['find', 'zh-TW', '', 'zh-CN,zh-TW'],
  ['follow', 'zh-TW', '', 'zh-TW'],
  ['notice', 'en', 'ja', 'ja'],
  ['notice', 'en', '', 'en'],
] as const)(
  'tab "%s" in %s, with announcements in "%s", requests the languages %s',
  (type, locale, notice, langs) => {
    expect(queryLangs(type, locale, notice)).toBe(langs);
  },
);

// Only `disable` or a missing status closes the comments of a text. Other values, even unfamiliar
// ones, leave them open.
test.each([
  [undefined, true],
  ['disable', true],
  ['enable', false],
  ['everybody', false],
])('comment status %s closes the comments: %s', (comment_status, isClosed) => {
  expect(formatKolContentInfo({ comment_status }).areCommentsDisabled).toBe(isClosed);
});

// `pairs` must be sent even though it is empty, since the reader ignores orders without that
// array. The page passed as `url` comes back as `value`, with `openType` set to `app`.
test('an attached activity is read with its picture and page', async () => {
  const sentAttachment = await firstValueFrom(writeAttachment.activity({ image, url: 'BotRankPage' }));
  expect(sentAttachment).toMatchObject({ order_params: { pairs: [], order_type: 'activity', order_id: '' } });
  expect(readAttachments(sentAttachment)).toEqual({
    activity: { image, openType: 'app', value: 'BotRankPage' },
  });
});

// `readPost` itself accepts an empty record and gives it an empty id, which `requirePost` then
// rejects.
test("rejects an empty response, so that it can't replace a known post", () => {
  expect(() => requirePost(readPost('kol_content_info', {}))).toThrow(
    expect.objectContaining({ isUnknown: true }),
  );
  // An id is enough: the other fields may be missing.
  expect(requirePost(readPost('kol_content_info', { content_id: 'post1' })).topic.id).toBe('post1');
});

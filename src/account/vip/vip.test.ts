import { expect, test } from 'vitest';
import type { Translate } from '@/base/texts/translate';
import { readDiscounts } from './benefits';
import { readFees, withPercents } from './fees';
import { isVip, nextVipLevel } from './levels';
import { getUserVipDesc, getUserVipTitle } from './vipName';

// Users with the highest level, and market makers ("mm"), have no next level: they keep their own.
test.each([
  [undefined, 'vip1', false],
  ['vip0', 'vip1', false],
  ['vip9', 'vip10', true],
  ['vip10', 'vip10', true],
  ['mm', 'mm', true],
])('after %s, the next level is %s; whether the user has a VIP level: %s', (vipLevel, next, isMember) => {
  const member = { membership: vipLevel === undefined ? undefined : { vipLevel } };
  expect([nextVipLevel(member), isVip(member)]).toEqual([next, isMember]);
});

test('parses published levels, and keeps a rate of 0', () => {
  const levels = {
    vip_0: {},
    vip_3: { spot_maker_fee_rate: 0, spot_discount: 0.2 },
    mm: { spot_discount: 0 },
  };
  const discounts = readDiscounts(JSON.stringify({ vip_level_benefits: levels }));
  expect(Object.keys(discounts)).toEqual(['vip0', 'vip3', 'mm']);
  // Missing rates get default values.
  expect(discounts.vip0).toMatchObject({ level: 0, spot: '0.0005', spotDiscount: 0, leverage: '0.001' });
  expect(discounts.vip3).toMatchObject({ spot: '0', spotDiscount: 0.2 });
  // For market makers, 0 counts as missing, which means the full discount.
  expect(discounts.mm).toMatchObject({ spotDiscount: 1 });
  // Without data, only market makers have default discounts.
  expect(Object.keys(readDiscounts('no JSON'))).toEqual(['mm']);
});

test('formats fees with three decimals', () => {
  const rate = { leverageMaker: 0, leverageTaker: 0, futureMaker: 0, futureTaker: 0 };
  expect(withPercents({ level: 'vip1', spotMaker: 0.0005, spotTaker: 0.00125, ...rate })).toMatchObject({
    spotMakerPercent: '0.050%',
    spotTakerPercent: '0.125%',
  });
});

test('shows missing fees as "--" instead of 0', () => {
  const fees = withPercents(readFees({ level: 'vip1', spotMaker: '0.0005', spotTaker: null }));
  expect(fees).toMatchObject({
    spotMakerPercent: '0.050%',
    spotTakerPercent: '--',
    futureMakerPercent: '--',
  });
});

/** Returns the text's id and values. */
const translate = ((id: string, values: object = {}) =>
  [id, ...Object.values(values)].join(' ')) as Translate;

// Levels that don't exist, such as "none" and "vip11", have no texts. Without benefits, the title of a level lacks its number.
test.each([
  ['none', undefined, '', ''],
  ['vip0', undefined, 'velkor_vip_custom_inactive_title', 'velkor_vip_custom_inactive_desc'],
  ['vip3', undefined, 'velkor_vip_custom_info_title', 'velkor_vip_new_custom_info_desc --'],
  [
    'vip10',
    { level: 10, spotDiscount: 0.07 },
    'velkor_vip_custom_info_title 10',
    'velkor_vip_new_custom_info_desc 7%',
  ],
  ['vip11', { level: 11 }, '', ''],
  ['mm', { spotDiscount: 1 }, 'velkor_mm_info_title', 'velkor_mm_info_desc'],
])('the badge of %s with %j has the title "%s" and the text "%s"', (level, benefits, title, text) => {
  expect([getUserVipTitle(translate, level, benefits), getUserVipDesc(translate, level, benefits)]).toEqual([
    title,
    text,
  ]);
});

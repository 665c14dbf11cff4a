import { expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { day } from '@/network/clock/spans';
import {
  amountForKind,
  amountProblem,
  countProblem,
  getTotalPacketValue,
  type PacketParams,
  periodProblem,
} from './packetForm';
import { findCode } from './packetLink';

// "amount" is the number of shares. A `random` packet splits "baseTotalAmount" at random, a `certain` one has "basePerAmount" in
// each share.
const random: PacketParams = {
  type: 'random',
  coin: 'USDT',
  amount: '5',
  basePerAmount: '',
  baseTotalAmount: '50',
  wishing: '',
  expirationPeriod: day,
  invitationCode: '',
};
const certain: PacketParams = {
  ...random,
  type: 'certain',
  amount: '3',
  basePerAmount: '0.5',
  baseTotalAmount: '',
};

test.each<[Partial<PacketParams>, string | undefined]>([
  [random, '50'],
  [{ ...random, amount: '' }, '50'],
  [{ ...random, baseTotalAmount: '' }, ''],
  [certain, '1.5'],
  [{ ...certain, amount: '10000', basePerAmount: '0.00000001' }, '0.0001'],
  [{ ...certain, amount: '' }, undefined],
])('the total of %o is %s', (params, total) => {
  expect(getTotalPacketValue({ ...random, ...params })).toBe(total);
});

// Switches each packet to the other kind. The result is an amount per share for `random`, and a total for `certain`.
test.each<[PacketParams, string]>([
  [random, '10'],
  [{ ...random, amount: '3', baseTotalAmount: '10' }, '3.33333333'],
  [{ ...random, amount: '' }, ''],
  [certain, '1.5'],
  [{ ...certain, amount: '' }, ''],
])(
  'after changing the kind of %o, the amount field contains %s, which doesn’t increase the total',
  (params, amount) => {
    expect(amountForKind(params.type === 'random' ? 'certain' : 'random', params)).toBe(amount);
  },
);

// Errors are ids of texts, as the texts aren't loaded here.
test.each<[PacketParams, object, string | undefined]>([
  [random, { available: '50' }, undefined],
  [random, { available: '49.99999999' }, 'own_amount_most'],
  [certain, { available: '1.4' }, 'own_amount_most'],
  [{ ...random, baseTotalAmount: '0' }, {}, 'input_number_like'],
  // Not enough for the smallest unit in each of the five shares.
  [{ ...random, baseTotalAmount: '0.00000004' }, {}, 'red_packet_least'],
  [{ ...certain, basePerAmount: '0.000000001' }, {}, 'withdraw.limit.precision'],
  // "min" limits each share, and "max" the total.
  [random, { limit: { min: '10' } }, undefined],
  [random, { limit: { min: '10.1' } }, 'red_packet_least'],
  [certain, { limit: { max: '1.4' } }, 'red_packet_most'],
  // The remaining limit for today, and the value of this packet, both in dollars.
  [random, { dayLeft: '20', value: 50 }, 'red_packet_error_day_left'],
])('validates %o with the limits %o: %s', (params, limits, errorId) => {
  expect(amountProblem(params, limits, $st)).toBe(errorId);
});

test('the number of packets and of days must be whole numbers in their ranges', () => {
  const isValid = (problem?: string) => problem === undefined;
  expect(
    ['1', '10000', '0', '2.5', '10001', '-1', ''].filter((count) => isValid(countProblem(count, $st))),
  ).toEqual(['1', '10000']);
  expect(['1', '50', '0', '51', '1.5', ''].filter((days) => isValid(periodProblem(days, $st)))).toEqual([
    '1',
    '50',
  ]);
});

test.each([
  ['CALMWATERS22', 'CALMWATERS22'],
  [' calm-Waters_22==\n', 'calm-Waters_22=='],
  ['For you! https://go.velkor.link/?page=RedPacket&gift_box_token=CALMWATERS22&referral=A', 'CALMWATERS22'],
  ['https://go.velkor.link/?gift_box_token=a%2Fb%3D', 'a/b='],
  ['https://go.velkor.link/?page=RedPacket', undefined],
  ['Good luck', undefined],
  ['', undefined],
])('finds the code in "%s": %s', (text, code) => expect(findCode(text)).toBe(code));

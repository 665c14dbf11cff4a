import type { Translate } from '@/base/texts/translate';
import { day } from '@/network/clock/spans';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { amountText, unclearAmount } from '@/wallet/withdrawal/amount';
import { RedPacketType } from './packets';

/** Days until what nobody has taken goes back. */
export const PeriodRange = { min: 1, max: 50 };
export const CountRange = { min: 1, max: 10_000 };

export const getDayMilliseconds = (days: number) => days * day;
export const getDaysFromMilliseconds = (ms: number) => Math.round(ms / day);

/** What a packet is made of. Figures are decimal texts, and empty while they are missing or unclear. */
export interface PacketParams {
  type: RedPacketType;
  coin: string;
  /** How many packets. */
  amount: string;
  /** In each of them, where all are the same. */
  basePerAmount: string;
  /** In all of them, where chance divides it. */
  baseTotalAmount: string;
  wishing: string;
  /** Milliseconds. */
  expirationPeriod: number;
  invitationCode: string;
}

/** For each kind: which amount its sender enters, and how that is asked. */
export const packetKinds = {
  random: {
    field: 'baseTotalAmount',
    title: 'red_packet_random',
    note: 'red_packet_random_note',
    label: 'red_packet_total',
  },
  certain: {
    field: 'basePerAmount',
    title: 'red_packet_certain',
    note: 'red_packet_certain_note',
    label: 'red_packet_each',
  },
} as const satisfies Record<RedPacketType, { field: keyof PacketParams; [text: string]: string }>;

/** All that leaves the sender's balance, as a decimal text. */
export const getTotalPacketValue = (params: PacketParams): string | undefined => {
  const { type, amount, basePerAmount, baseTotalAmount } = params;
  if (type !== RedPacketType.Certain) return baseTotalAmount;
  return amount && basePerAmount ? new SafeDecimal(amount).times(basePerAmount).toFixed() : undefined;
};

/** Packets hold no smaller part of any coin, though balances may. */
export const packetDecimals = 8;
const smallest = '0.00000001';

/** The amount as another kind asks for it: the same leaves the balance. Without a count nobody knows how much that is. */
export const amountForKind = (type: RedPacketType, params: PacketParams): string => {
  if (type === params.type) return params[packetKinds[type].field];
  const total = getTotalPacketValue(params);
  if (!total || !(Number(params.amount) > 0)) return '';
  return type === RedPacketType.Certain
    ? NumberCommonUtils.effectiveDecimal(new SafeDecimal(total).dividedBy(params.amount), packetDecimals)
    : total;
};

/** The least that one packet may hold, and the most that all may hold together. */
export interface AmountLimit {
  min?: string;
  max?: string;
}

interface Known {
  /** What is free of the coin; nothing while that isn't known. */
  available?: string;
  limit?: AmountLimit;
  /** What may still be sent today, and what this packet is worth, both in US dollars. */
  dayLeft?: string;
  value?: number;
}

const isWholeWithin = (text: string, { min, max }: { min: number; max: number }) =>
  /^\d+$/.test(text) && Number(text) >= min && Number(text) <= max;

export const countProblem = (count: string, st: Translate): string | undefined =>
  isWholeWithin(count, CountRange)
    ? undefined
    : st('red_packet_count_wrong', {
        min: amountText(CountRange.min),
        max: amountText(CountRange.max),
      });

export const periodProblem = (days: string, st: Translate): string | undefined =>
  isWholeWithin(days, PeriodRange) ? undefined : st('red_packet_period_wrong', PeriodRange);

/** Returns the error message for the amount, or `undefined` if it is valid. */
export const amountProblem = (params: PacketParams, known: Known, st: Translate): string | undefined => {
  const { type, coin, amount: count } = params;
  const entered = new SafeDecimal(params[packetKinds[type].field]);
  if (!entered.greaterThan(0)) return unclearAmount(st);
  if (entered.decimalPlaces() > packetDecimals)
    return st('withdraw.limit.precision', { precision: packetDecimals });

  const { available, limit = {}, dayLeft, value = 0 } = known;
  const isCounted = countProblem(count, st) === undefined;
  const each = type === RedPacketType.Certain ? entered : isCounted ? entered.dividedBy(count) : undefined;
  const least = limit.min && Number(limit.min) > 0 ? limit.min : smallest;
  if (each?.lessThan(least)) return st('red_packet_least', { min: amountText(least), coin });

  const total = new SafeDecimal(isCounted ? orNaN(getTotalPacketValue(params)) : entered);
  if (limit.max && total.greaterThan(limit.max))
    return st('red_packet_most', { max: amountText(limit.max), coin });
  if (available !== undefined && total.greaterThan(available))
    return Number(available) === 0
      ? st('own_amount_none')
      : st('own_amount_most', {
          balance: amountText(NumberCommonUtils.effectiveDecimal(available, packetDecimals)),
          coin,
        });
  if (dayLeft !== undefined && new SafeDecimal(value).greaterThan(dayLeft))
    return st('red_packet_error_day_left', { amount: amountText(dayLeft) });
  return undefined;
};

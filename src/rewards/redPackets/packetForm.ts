import type { Translate } from '@/base/texts/translate';
import { day } from '@/network/clock/spans';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { amountText, unclearNumberText } from '@/wallet/withdrawal/amount';
import { RedPacketType } from './packets';

// Checks the form for a new red packet: a gift of money that a user shares by a link. The first users who open it receive a share
// each, and what is left when it expires goes back to the sender.

/** Days until the packet expires. */
export const PeriodRange = { min: 1, max: 50 };
export const CountRange = { min: 1, max: 10_000 };

export const getDayMilliseconds = (days: number) => days * day;
export const getDaysFromMilliseconds = (ms: number) => Math.round(ms / day);

/** Contents of a packet. Amounts are decimal strings, empty if they are missing or invalid. */
export interface PacketParams {
  type: RedPacketType;
  coin: string;
  /** Despite its name, the number of shares: the packet is divided among so many users. */
  amount: string;
  /** Amount of each share, if all are equal. */
  basePerAmount: string;
  /** Total amount, if it is divided at random. */
  baseTotalAmount: string;
  /** Greeting shown to the receivers. */
  wishing: string;
  /** In milliseconds. */
  expirationPeriod: number;
  /** Part of the packet's link. By default, the sender's own code. */
  invitationCode: string;
}

/** For each kind, the amount that the sender enters, and its texts. */
export const packetKinds = {
  random: {
    field: 'baseTotalAmount',
    title: 'red_packet_random',
    label: 'red_packet_total',
  },
  certain: {
    field: 'basePerAmount',
    title: 'red_packet_certain',
    label: 'red_packet_each',
  },
} as const satisfies Record<RedPacketType, { field: keyof PacketParams; [text: string]: string }>;

/** Total amount of the packet, as a decimal string. Empty or undefined while the input is incomplete. */
export const getTotalPacketValue = (params: PacketParams): string | undefined => {
  const { type, amount: shareCount, basePerAmount, baseTotalAmount } = params;
  if (type !== RedPacketType.Certain) return baseTotalAmount;
  if (!shareCount || !basePerAmount) return undefined;
  return new SafeDecimal(basePerAmount).times(shareCount).toFixed();
};

/** Limit of the packet service. Balances can have more decimals. */
export const packetDecimals = 8;
const minShare = '0.00000001';

/**
 * Converts the entered amount when the kind changes to `newType`, so that the total stays the same. Empty without a number of
 * shares.
 */
export const amountForKind = (newType: RedPacketType, params: PacketParams): string => {
  const { type, amount: shareCount } = params;
  if (newType === type) return params[packetKinds[type].field];
  const total = getTotalPacketValue(params);
  if (!total || !(Number(shareCount) > 0)) return '';
  if (newType !== RedPacketType.Certain) return total;
  return NumberCommonUtils.effectiveDecimal(new SafeDecimal(total).dividedBy(shareCount), packetDecimals);
};

/** Minimum amount of one share, and maximum total. */
export interface AmountLimit {
  min?: string;
  max?: string;
}

interface BalanceAndLimits {
  /** Available balance of the coin. Undefined while unknown. */
  available?: string;
  limit?: AmountLimit;
  /** What the user can still send today, in USD. */
  dayLeft?: string;
  /** Value of this packet in USD. */
  value?: number;
}

const isIntegerWithin = (text: string, { min, max }: { min: number; max: number }) =>
  /^\d+$/.test(text) && Number(text) >= min && Number(text) <= max;

export const countProblem = (count: string, st: Translate): string | undefined =>
  isIntegerWithin(count, CountRange)
    ? undefined
    : st('red_packet_count_wrong', {
        min: amountText(CountRange.min),
        max: amountText(CountRange.max),
      });

export const periodProblem = (days: string, st: Translate): string | undefined =>
  isIntegerWithin(days, PeriodRange) ? undefined : st('red_packet_period_wrong', PeriodRange);

/** Returns the error message for the amount, or `undefined` if it is valid. */
export const amountProblem = (
  params: PacketParams,
  balanceAndLimits: BalanceAndLimits,
  st: Translate,
): string | undefined => {
  const { type, coin, amount: shareCount } = params;
  const enteredAmount = new SafeDecimal(params[packetKinds[type].field]);
  if (!enteredAmount.greaterThan(0)) return unclearNumberText(st);
  if (enteredAmount.decimalPlaces() > packetDecimals)
    return st('withdraw.limit.precision', { precision: packetDecimals });

  const { available, limit = {}, dayLeft, value = 0 } = balanceAndLimits;
  const isCountValid = countProblem(shareCount, st) === undefined;
  /** Average amount of a share. Undefined without a valid number of shares. */
  const findAmountPerShare = () => {
    // For equal shares, the sender enters the amount of one, otherwise the total.
    if (type === RedPacketType.Certain) return enteredAmount;
    return isCountValid ? enteredAmount.dividedBy(shareCount) : undefined;
  };
  const minAmount = limit.min && Number(limit.min) > 0 ? limit.min : minShare;
  if (findAmountPerShare()?.lessThan(minAmount))
    return st('red_packet_least', { min: amountText(minAmount), coin });

  // Without a valid count, the total is at least the entered amount.
  const total = new SafeDecimal(isCountValid ? orNaN(getTotalPacketValue(params)) : enteredAmount);
  if (limit.max && total.greaterThan(limit.max))
    return st('red_packet_most', { max: amountText(limit.max), coin });
  if (available !== undefined && total.greaterThan(available))
    return st('own_amount_most', {
      balance: amountText(NumberCommonUtils.effectiveDecimal(available, packetDecimals)),
      coin,
    });
  if (dayLeft !== undefined && new SafeDecimal(value).greaterThan(dayLeft))
    return st('red_packet_error_day_left', { amount: amountText(dayLeft) });
  return undefined;
};

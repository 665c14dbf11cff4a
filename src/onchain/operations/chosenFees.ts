import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnownNumber } from '@/onchain/amounts';
import type { GasFees, GasOptionType, GasPrice } from '@/onchain/records/operations';
import type { ChosenFees } from './choices';
import { calculateNetworkFeeWithDecimal, useGasPrice } from './fees';

/** Rounds a fee up to three significant digits, for display. */
export const shortFee = (fee: string) =>
  new SafeDecimal(fee).toSignificantDigits(3, SafeDecimal.ROUND_UP).toFixed();

/** The network replaces a pending transaction only if its base fee and its priority fee are both raised by at least 10%. */
const replacementFactors: Record<GasOptionType, number> = { slow: 1.1, medium: 1.25, fast: 1.5 };
const raiseFees = (option: GasFees, replacedFees: GasFees, factor: number): GasFees => {
  const raisedFee = (name: keyof GasFees) =>
    isKnownNumber(replacedFees[name]) && isKnownNumber(option[name])
      ? SafeDecimal.max(option[name], new SafeDecimal(replacedFees[name]).times(factor).ceil()).toFixed()
      : option[name];
  return { base_fee: raisedFee('base_fee'), priority_fee: raisedFee('priority_fee') };
};

/**
 * Fees for a speed; `undefined` if unknown. Contains the fees in wei per unit of gas, and the maximum total `fee` in ETH.
 * `replacedFees`: fees of a pending transaction that is to be replaced.
 */
export const feesOf = (
  price: GasPrice | undefined,
  type: GasOptionType,
  gas_limit: string | undefined,
  replacedFees?: GasFees,
): ChosenFees | undefined => {
  const currentOption = price?.options.find((candidate) => candidate.type === type);
  const option =
    currentOption && replacedFees
      ? raiseFees(currentOption, replacedFees, replacementFactors[type])
      : currentOption;
  const fee = calculateNetworkFeeWithDecimal(option, gas_limit);
  if (!option || gas_limit === undefined || !isKnownNumber(fee)) return undefined;
  const { base_fee, priority_fee } = option;
  return { type, base_fee, priority_fee, gas_limit, fee };
};

/**
 * Estimated seconds for a speed; `NaN` if unknown. A replacement has to raise the fees of its transaction, and can thereby reach
 * those of a faster option.
 */
export const waitSecondsOf = (
  price: GasPrice | undefined,
  type: GasOptionType,
  replacedFees?: GasFees,
): number => {
  // The duration doesn't depend on the gas limit.
  const fees = feesOf(price, type, '0', replacedFees);
  if (!price || !fees) return Number.NaN;
  const isReached = (option: GasFees) =>
    Number(option.base_fee) <= Number(fees.base_fee) &&
    Number(option.priority_fee) <= Number(fees.priority_fee);
  return Math.min(...price.options.filter(isReached).map(({ wait_seconds }) => wait_seconds));
};

/** Current fees for a speed, updated with each block. */
export const useChosenFees = (type: GasOptionType, gas_limit: string | undefined, replacedFees?: GasFees) =>
  feesOf(useGasPrice().data, type, gas_limit, replacedFees);

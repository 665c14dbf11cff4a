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

/** Current fees for a speed, updated with each block. */
export const useChosenFees = (type: GasOptionType, gas_limit: string | undefined, replacedFees?: GasFees) =>
  feesOf(useGasPrice().data, type, gas_limit, replacedFees);

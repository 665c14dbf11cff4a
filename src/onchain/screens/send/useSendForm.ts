import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import { useQuery } from '@/network/query/useQuery';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { convertEthToWei as toSmallestUnits, isKnownNumber } from '@/onchain/amounts';
import { WalletParseErrorUtils } from '@/onchain/errors';
import type { OperationChoices, OperationWarning } from '@/onchain/operations/choices';
import { useChosenFees } from '@/onchain/operations/chosenFees';
import {
  operationLockKey,
  sendDedupeKeyOf,
  toExchangeDedupeKeyOf,
} from '@/onchain/operations/operationKinds';
import { useEthBalanceData, useWalletAccountInfo } from '@/onchain/ownWallet';
import type { GasOptionType } from '@/onchain/records/operations';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { localizedFieldText, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { checkSendAmount, maxSendAmount } from './sendAmount';
import { useAddressWarning, useRecipient } from './useRecipient';
import { useTransferGasLimit } from './useTransferGasLimit';

/** Error code of a simulation that fails in the contract. */
const revertedCode = '40010900';
const insufficientBalanceCode = '40010400';
/** Errors of the simulation that can be caused by an insufficient balance. */
const balanceErrorCodes = new Set([revertedCode, insufficientBalanceCode]);

/**
 * Returns the latest balance. While a transfer is being sent, returns the one from before, as the transfer may already have
 * reduced it and the amount in the form would then look too high.
 */
const useBalanceBefore = (isBusy: boolean, balance: string) => {
  const [previousBalance, setPreviousBalance] = useState(balance);
  if (balance === previousBalance || (isBusy && isKnownNumber(previousBalance))) return previousBalance;
  setPreviousBalance(balance);
  return balance;
};

/**
 * State of the transfer form, validated for the token, its balance and the current fees. While the user types, the server simulates
 * the transfer, which returns the gas limit for the fees, or the error that the transfer would cause.
 *
 * `isToExchange`: the token is sent to the user's account at the exchange, so no address is entered. `isBusy`: a transfer is being
 * sent.
 */
export const useSendForm = (
  token: WalletToken,
  isToExchange: boolean,
  isBusy: boolean,
  initialAddress = '',
) => {
  const st = useStr();
  const [typedAmount, setTypedAmount] = useState('');
  // The user has entered the maximum. The amount then follows it, as the fee changes with each block.
  const [isAll, setAll] = useState(false);
  const [speed, setSpeed] = useState<GasOptionType>('medium');

  const { token_address, decimals } = token;
  const latestBalance = useQuery(WalletAccountService.getTokenBalanceInfo(token_address)).data ?? 'NaN';
  const balance = useBalanceBefore(isBusy, latestBalance);
  const ethBalance = useBalanceBefore(isBusy, useEthBalanceData().data ?? 'NaN');
  const ownAddress = useWalletAccountInfo().data?.address;
  const recipient = useRecipient({ token_address, isToExchange, ownAddress, initialAddress });
  const { to, coin } = recipient;
  const amountToSimulate = () => {
    if (!isAll) return parseTypedAmount(typedAmount) ?? '0';
    // The maximum of ETH depends on the fee, so the fee is estimated with an amount of 0.
    return token_address === ETH_ADDRESS ? '0' : balance;
  };
  const { gasLimit, ...simulation } = useTransferGasLimit({
    token,
    to,
    amount: amountToSimulate(),
    ownAddress,
  });
  const fees = useChosenFees(speed, gasLimit);
  const conditions = {
    token,
    balance,
    ethBalance,
    fee: fees?.fee ?? 'NaN',
    minDeposit: isToExchange ? coin?.limits?.deposit?.min : undefined,
  };
  const maxAmount = maxSendAmount(conditions);
  // `text` is shown in the field: the typed amount, or the current maximum. `amount` is the number in it, and `amountInUnits` the
  // same number in the token's smallest unit, which requests need.
  const text = isAll && isKnownNumber(maxAmount) ? localizedFieldText(maxAmount) : typedAmount;
  const amount = parseTypedAmount(text);
  const amountInUnits =
    amount !== undefined && decimals !== undefined ? toSmallestUnits(amount, decimals) : undefined;
  // The same transfer was sent before, but its response was lost. It may have succeeded, so the balance can be too low for a second
  // one. The user can still submit the form: the app then looks for the first transfer before it sends anything.
  const isRetry = useUnanswered(
    operationLockKey,
    isToExchange
      ? toExchangeDedupeKeyOf({ token, amount: amountInUnits })
      : sendDedupeKeyOf({ token, to_address: to, amount: amountInUnits }),
  );
  const isErrorExpected = isRetry && balanceErrorCodes.has(errorCodeOf(simulation.error));
  const problems = {
    address: recipient.addressError,
    amount: isRetry ? undefined : checkSendAmount(text, conditions, st),
  };

  const findCompleteTransfer = (): OperationChoices['send'] | undefined => {
    const hasBalances = isKnownNumber(ethBalance) && isKnownNumber(balance);
    if (!hasBalances || !simulation.isUpToDate || !fees) return undefined;
    const hasAmount = Number(amount) > 0 && problems.amount === undefined;
    if (to === undefined || !hasAmount || amountInUnits === undefined) return undefined;
    // A new transfer needs a simulated gas limit. If the latest simulation has failed, that of an earlier one is enough, and
    // `warnings` has the error. For a retry that can't be simulated, the estimate is enough.
    if (simulation.isEstimate && !isErrorExpected) return undefined;
    return { token, to_address: to, amount: amountInUnits, fees };
  };
  const addressWarning = useAddressWarning(to, { isToExchange });
  const warnings: OperationWarning[] = [];
  if (addressWarning) warnings.push({ message: addressWarning });
  if (simulation.error && !isErrorExpected)
    warnings.push({
      message: WalletParseErrorUtils.getErrorMessage(simulation.error, st),
      isDangerous: errorCodeOf(simulation.error) === revertedCode,
    });

  return {
    address: recipient.address,
    enterAddress: recipient.enterAddress,
    text,
    enterAmount: (entered: string) => {
      const hasMaximum = isKnownNumber(maxAmount) && Number(maxAmount) > 0;
      setTypedAmount(entered);
      setAll(hasMaximum && entered === localizedFieldText(maxAmount));
    },
    amount,
    /** For display only: the form is validated with the balance from before a pending transfer. */
    balance: latestBalance,
    maxAmount: isKnownNumber(maxAmount) ? maxAmount : undefined,
    problems,
    warnings,
    speed,
    setSpeed,
    gasLimit,
    isDepositUnavailable: recipient.isDepositUnavailable,
    reloadDepositAddress: recipient.reloadDepositAddress,
    /** The transfer to submit; `undefined` while the form is incomplete, has errors, or is loading. */
    completeTransfer: findCompleteTransfer(),
  };
};

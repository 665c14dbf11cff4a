import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import { useDebounced } from '@/component/form/useDebounced';
import { useQuery } from '@/network/query/useQuery';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { checkAddressValid, readAddress } from '@/onchain/address';
import { convertEthToWei, isKnownNumber } from '@/onchain/amounts';
import { WalletParseErrorUtils } from '@/onchain/errors';
import type { OperationChoices, OperationWarning } from '@/onchain/operations/choices';
import { useChosenFees } from '@/onchain/operations/chosenFees';
import { operationLockKey, sendDedupeKeyOf, transferDedupeKeyOf } from '@/onchain/operations/operationKinds';
import { useEthBalanceData, useWalletAccountInfo } from '@/onchain/ownWallet';
import type { GasOptionType } from '@/onchain/records/operations';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { useLiveChainCoins } from '@/wallet/coins/chainCoins';
import { useGetCoinAddress } from '@/wallet/coins/useGetCoinAddress';
import { localizedFieldText, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { exchangeCoinOf } from './exchangeCoins';
import { checkSendAmount, maxSendAmount } from './sendAmount';

const nothing = { token_address: '', to_address: '', amount: '0' };
const reverted = '40010900';
/** Errors of the simulation that can be caused by an insufficient balance. */
const balanceErrorCodes = new Set([reverted, '40010400']);

/** Gas limit of a transfer. Keeps the last one while loading and after errors. */
const useSimulateTransferGasLimit = (asked: typeof nothing | undefined) => {
  const [lastGasLimit, setLastGasLimit] = useState<string>();
  const { data, error, isFetching } = useQuery({
    ...WalletAccountService.simulateTransfer(asked ?? nothing),
    enabled: asked !== undefined,
  });
  if (data !== undefined && data !== lastGasLimit) setLastGasLimit(data);
  return { gasLimit: data ?? lastGasLimit, error, isFetching };
};

/** Keeps the balance from before a transfer while it is being sent, as the amount may already be deducted. */
const useBalanceBefore = (isBusy: boolean, balance: string) => {
  const [before, setBefore] = useState(balance);
  if (balance === before || (isBusy && isKnownNumber(before))) return before;
  setBefore(balance);
  return balance;
};

/** State of the transfer form, validated for the token, its balance and the current fees. */
export const useSendForm = (
  token: WalletToken,
  isToExchange: boolean,
  isBusy: boolean,
  firstAddress = '',
) => {
  const st = useStr();
  const [address, setAddress] = useState(firstAddress);
  const [typed, setTyped] = useState('');
  // The maximum is kept up to date, as the fee changes with each block.
  const [isAll, setAll] = useState(false);
  const [speed, setSpeed] = useState<GasOptionType>('medium');

  const { token_address, decimals } = token;
  const latest = useQuery(WalletAccountService.getTokenBalanceInfo(token_address)).data ?? 'NaN';
  const balance = useBalanceBefore(isBusy, latest);
  const ethBalance = useBalanceBefore(isBusy, useEthBalanceData().data ?? 'NaN');
  const ownAddress = useWalletAccountInfo().data?.address;
  const coins = useLiveChainCoins(isToExchange);
  const coin = exchangeCoinOf(coins.data, token_address);
  const exchange = useGetCoinAddress(isToExchange ? coin?.currency : undefined);

  const addressProblem = () => {
    if (isToExchange || !address) return undefined;
    if (readAddress(address) === ownAddress && ownAddress) return st('onchain_address_own');
    return checkAddressValid(address, st, token_address);
  };
  const problem = addressProblem();
  const to = isToExchange
    ? readAddress(exchange.address?.address)
    : problem === undefined
      ? readAddress(address)
      : undefined;

  // For the maximum of ETH, the amount depends on the fee, so the fee is estimated with an amount of 0.
  const asked = isAll ? (token_address === ETH_ADDRESS ? '0' : balance) : (parseTypedAmount(typed) ?? '0');
  const debounced = useDebounced(asked);
  const simulation = useSimulateTransferGasLimit(
    to !== undefined && decimals !== undefined && isKnownNumber(debounced)
      ? { token_address, to_address: to, amount: convertEthToWei(debounced, decimals) }
      : undefined,
  );
  // Before a recipient is entered, the fee is estimated with a transfer to the user's own address.
  const estimate = useQuery({
    ...WalletAccountService.simulateTransfer({ ...nothing, token_address, to_address: ownAddress ?? '' }),
    enabled: ownAddress !== undefined && to === undefined,
  });
  const gasLimit = simulation.gasLimit ?? estimate.data;
  const fees = useChosenFees(speed, gasLimit);
  const means = {
    token,
    balance,
    ethBalance,
    fee: fees?.fee ?? 'NaN',
    minDeposit: isToExchange ? coin?.limits?.deposit?.min : undefined,
  };
  const most = maxSendAmount(means);
  const text = isAll && isKnownNumber(most) ? localizedFieldText(most) : typed;
  const amount = parseTypedAmount(text);
  const units =
    amount !== undefined && decimals !== undefined ? convertEthToWei(amount, decimals) : undefined;
  // An unanswered transfer with the same values may already have used the balance.
  const isUnanswered = useUnanswered(
    operationLockKey,
    isToExchange
      ? transferDedupeKeyOf({ token, amount: units })
      : sendDedupeKeyOf({ token, to_address: to, amount: units }),
  );
  const mayBePending = isUnanswered && balanceErrorCodes.has(errorCodeOf(simulation.error));
  const problems = {
    address: problem,
    amount: isUnanswered ? undefined : checkSendAmount(text, means, st),
  };

  const isUpToDate =
    debounced === asked && !simulation.isFetching && isKnownNumber(ethBalance) && isKnownNumber(balance);
  const isReady = isUpToDate && to !== undefined && problems.amount === undefined && Number(amount) > 0;
  const chosen: OperationChoices['send'] | undefined =
    isReady && (simulation.gasLimit !== undefined || mayBePending) && fees && units !== undefined
      ? { token, to_address: to, amount: units, fees }
      : undefined;
  const warnings: OperationWarning[] =
    simulation.error && !mayBePending
      ? [
          {
            message: WalletParseErrorUtils.getErrorMessage(simulation.error, st),
            isDangerous: errorCodeOf(simulation.error) === reverted,
          },
        ]
      : [];

  return {
    address,
    enterAddress: setAddress,
    text,
    enterAmount: (entered: string) => {
      setTyped(entered);
      setAll(isKnownNumber(most) && Number(most) > 0 && entered === localizedFieldText(most));
    },
    amount,
    balance: latest,
    most: isKnownNumber(most) ? most : undefined,
    problems,
    warnings,
    speed,
    setSpeed,
    gasLimit,
    /** The exchange has closed deposits of this token, or its deposit address failed to load. */
    hasNoWay: isToExchange && !coins.isLoading && (!coin || Boolean(exchange.error)),
    retryWay: coin ? exchange.refetch : coins.refetch,
    /** The transfer to submit; `undefined` while the form is incomplete, has errors, or is loading. */
    chosen,
  };
};

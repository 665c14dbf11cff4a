import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import { useRested } from '@/component/form/useRested';
import { useQuery } from '@/network/query/useQuery';
import { codeOf } from '@/network/request/codeOf';
import { checkAddressValid, readAddress } from '@/onchain/address';
import { convertEthToWei, isKnown } from '@/onchain/amounts';
import { WalletParseErrorUtils } from '@/onchain/errors';
import type { Choices, OperationWarning } from '@/onchain/operations/choices';
import { useChosenFees } from '@/onchain/operations/chosenFees';
import { operationLockKey, sendWishOf, transferDedupeKeyOf } from '@/onchain/operations/operationKinds';
import { useEthBalanceData, useWalletAccountInfo } from '@/onchain/ownWallet';
import type { GasOptionType } from '@/onchain/records/operations';
import type { WalletBalance } from '@/onchain/records/ownWallet';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { useLiveChainCoins } from '@/wallet/coins/chainCoins';
import { useGetCoinAddress } from '@/wallet/coins/useGetCoinAddress';
import { fieldText, readAmount } from '@/wallet/withdrawal/amount';
import { exchangeCoinOf } from './exchangeCoins';
import { checkSendAmount, mostToSend } from './sendAmount';

const nothing = { token_address: '', to_address: '', amount: '0' };
const reverted = '40010900';
/** What a simulation says of money that isn't there. */
const lacking = new Set([reverted, '40010400']);

/** How much gas a transfer takes. While that is asked anew, or can't be told, the last answer stays. */
const useSimulateTransferGasLimit = (asked: typeof nothing | undefined) => {
  const [last, setLast] = useState<string>();
  const { data, error, isFetching } = useQuery({
    ...WalletAccountService.simulateTransfer(asked ?? nothing),
    enabled: asked !== undefined,
  });
  if (data !== undefined && data !== last) setLast(data);
  return { gasLimit: data ?? last, error, isFetching };
};

/** While something is being sent, what there was before: it may have left the balance already. */
const useBalanceBefore = (isBusy: boolean, balance: string) => {
  const [before, setBefore] = useState(balance);
  if (balance === before || (isBusy && isKnown(before))) return before;
  setBefore(balance);
  return balance;
};

/** What has been entered, and what is to be said of it for the token, its balance and the network's fees as they are now. */
export const useSendForm = (
  token: WalletBalance,
  isToExchange: boolean,
  isBusy: boolean,
  firstAddress = '',
) => {
  const st = useStr();
  const [address, setAddress] = useState(firstAddress);
  const [typed, setTyped] = useState('');
  // All there is stays all there is, though the fee that is kept back moves with each block.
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

  // All ETH is what the fee leaves of it, which is what is asked here.
  const asked = isAll ? (token_address === ETH_ADDRESS ? '0' : balance) : (readAmount(typed) ?? '0');
  const rested = useRested(asked);
  const simulation = useSimulateTransferGasLimit(
    to !== undefined && decimals !== undefined && isKnown(rested)
      ? { token_address, to_address: to, amount: convertEthToWei(rested, decimals) }
      : undefined,
  );
  // What it will cost is told before its receiver is: about as much as a transfer to oneself.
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
    least: isToExchange ? coin?.limits?.deposit?.min : undefined,
  };
  const most = mostToSend(means);
  const text = isAll && isKnown(most) ? fieldText(most) : typed;
  const amount = readAmount(text);
  const units =
    amount !== undefined && decimals !== undefined ? convertEthToWei(amount, decimals) : undefined;
  // An earlier try, of which nobody knows, may have taken what is missing for the same now.
  const isUnanswered = useUnanswered(
    operationLockKey,
    isToExchange
      ? transferDedupeKeyOf({ token, amount: units })
      : sendWishOf({ token, to_address: to, amount: units }),
  );
  const mayBeSent = isUnanswered && lacking.has(codeOf(simulation.error));
  const problems = {
    address: problem,
    amount: isUnanswered ? undefined : checkSendAmount(text, means, st),
  };

  const isSettled = rested === asked && !simulation.isFetching && isKnown(ethBalance) && isKnown(balance);
  const isReady = isSettled && to !== undefined && problems.amount === undefined && Number(amount) > 0;
  const chosen: Choices['send'] | undefined =
    isReady && (simulation.gasLimit !== undefined || mayBeSent) && fees && units !== undefined
      ? { token, to_address: to, amount: units, fees }
      : undefined;
  const warnings: OperationWarning[] =
    simulation.error && !mayBeSent
      ? [
          {
            message: WalletParseErrorUtils.getErrorMessage(simulation.error, st),
            isDangerous: codeOf(simulation.error) === reverted,
          },
        ]
      : [];

  return {
    address,
    enterAddress: setAddress,
    text,
    enterAmount: (entered: string) => {
      setTyped(entered);
      setAll(isKnown(most) && Number(most) > 0 && entered === fieldText(most));
    },
    amount,
    balance: latest,
    most: isKnown(most) ? most : undefined,
    problems,
    warnings,
    speed,
    setSpeed,
    gasLimit,
    /** The exchange has closed this way, or its own address can't be had. */
    hasNoWay: isToExchange && !coins.isLoading && (!coin || Boolean(exchange.error)),
    retryWay: coin ? exchange.refetch : coins.refetch,
    /** What would be sent if the user said so now; nothing while something is missing, wrong or on its way. */
    chosen,
  };
};

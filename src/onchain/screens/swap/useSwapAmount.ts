import { useNavigation } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { clearIfUnchanged } from '@/change/clearIfUnchanged';
import { toast } from '@/component/toast/toast';
import { isKnownNumber, toWalletNormalPrice, trimTrailingZero } from '@/onchain/amounts';
import { WalletParseErrorUtils } from '@/onchain/errors';
import type { GasOptionType, GasPrice } from '@/onchain/records/operations';
import type { WalletToken } from '@/onchain/records/tokens';
import { findMaxEth } from '@/onchain/swap/findMaxEth';
import { shareOf, type SwapAmountButtonType } from '@/onchain/swap/swapAmounts';
import { isEth } from '@/onchain/swap/swapFacts';

export interface PaymentContext {
  /** The token that the user pays. */
  in_token?: WalletToken;
  out_token?: WalletToken;
  /** Balance of `in_token`, such as "1.5". */
  balance?: string;
  /** Limit in percent. */
  slippage?: string;
  gasPrice?: GasPrice;
  gasType: GasOptionType;
}

/** Paid amount: typed, or a share of the balance. */
export const useSwapAmount = () => {
  const { isFocused } = useNavigation();
  const [amount, setAmount] = useState('');
  const [isCalculating, setCalculating] = useState(false);
  // Counts changes, to ignore calculated amounts that arrive after a newer choice.
  const changeCount = useRef(0);
  const change = (next: string) => {
    changeCount.current += 1;
    setCalculating(false);
    setAmount(next);
  };

  const notify = (text: string) => {
    if (isFocused()) toast(text, 4000);
  };
  // Network fees are paid in ETH, too, so a part of the balance is kept for them.
  const payMaxEth = async (swap: Parameters<typeof findMaxEth>[0]) => {
    changeCount.current += 1;
    const ownChange = changeCount.current;
    setCalculating(true);
    try {
      const { maxAmount, reservedForFees } = await findMaxEth(swap);
      if (ownChange !== changeCount.current) return;
      change(maxAmount);
      const coin = swap.in_token.symbol;
      if (maxAmount === '0') notify($st('trade_wallet_swap_gas_fee_over_eth_balance'));
      else
        notify(
          $st('trade_wallet_preserve_gas_amount', { gas: $stn(toWalletNormalPrice(reservedForFees)), coin }),
        );
    } catch (error) {
      if (ownChange !== changeCount.current) return;
      setCalculating(false);
      notify(WalletParseErrorUtils.getErrorMessage(error, $st));
    }
  };

  const setShareOfBalance = (share: SwapAmountButtonType, context: PaymentContext) => {
    const { in_token, out_token, balance, gasPrice, slippage, gasType } = context;
    if (!in_token || !isKnownNumber(balance) || in_token.decimals === undefined) return;
    if (share !== 'All') {
      change(shareOf(balance, share === 'Half' ? 50 : 25, in_token.decimals));
      return;
    }
    if (!out_token || !gasPrice) return;
    if (isEth(in_token)) void payMaxEth({ in_token, out_token, balance, slippage, gasPrice, gasType });
    // All digits of the balance, although the user can type fewer: a remainder that is too small to type could never be swapped.
    else change(trimTrailingZero(balance));
  };
  return {
    amount,
    setAmount: change,
    /** Clears an amount that was sent, unless the user has changed it. */
    clearSentAmount: (sent: string) => setAmount(clearIfUnchanged(sent)),
    setShareOfBalance,
    isCalculating,
  };
};

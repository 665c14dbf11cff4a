import { useNavigation } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { clearIfUnchanged } from '@/change/clearIfUnchanged';
import { toast } from '@/component/toast/toast';
import { isKnownNumber, toWalletNormalPrice } from '@/onchain/amounts';
import { WalletParseErrorUtils } from '@/onchain/errors';
import type { GasOptionType, GasPrice } from '@/onchain/records/operations';
import type { WalletToken } from '@/onchain/records/tokens';
import { findMaxEth } from '@/onchain/swap/mostEth';
import { shareOf, type SwapAmountButtonType, wholeOf } from '@/onchain/swap/swapAmounts';
import { isEth } from '@/onchain/swap/swapFacts';

export interface Paying {
  in_token?: WalletToken;
  out_token?: WalletToken;
  balance?: string;
  slippage?: string;
  gasPrice?: GasPrice;
  gasType: GasOptionType;
}

/** Paid amount: typed, or a share of the balance. */
export const useSwapAmount = () => {
  const { isFocused } = useNavigation();
  const [amount, setAmount] = useState('');
  const [isFinding, setFinding] = useState(false);
  // Counts changes, to ignore calculated amounts that arrive after a newer choice.
  const changeCount = useRef(0);
  const change = (next: string) => {
    changeCount.current += 1;
    setFinding(false);
    setAmount(next);
  };

  const tell = (text: string) => {
    if (isFocused()) toast(text, 4000);
  };
  const payMostEth = async (wanted: Parameters<typeof findMaxEth>[0]) => {
    changeCount.current += 1;
    const choice = changeCount.current;
    setFinding(true);
    try {
      const { most, kept } = await findMaxEth(wanted);
      if (choice !== changeCount.current) return;
      change(most);
      const coin = wanted.in_token.symbol;
      if (most === '0') tell($st('trade_wallet_swap_gas_fee_over_eth_balance'));
      else tell($st('trade_wallet_preserve_gas_amount', { gas: $stn(toWalletNormalPrice(kept)), coin }));
    } catch (error) {
      if (choice !== changeCount.current) return;
      setFinding(false);
      tell(WalletParseErrorUtils.getErrorMessage(error, $st));
    }
  };

  const payPart = (part: SwapAmountButtonType, paying: Paying) => {
    const { in_token, out_token, balance, gasPrice: price, slippage, gasType } = paying;
    if (!in_token || !isKnownNumber(balance) || in_token.decimals === undefined) return;
    if (part !== 'All') change(shareOf(balance, part === 'Half' ? 50 : 25, in_token.decimals));
    else if (!out_token || !price) return;
    else if (isEth(in_token)) void payMostEth({ in_token, out_token, balance, slippage, price, gasType });
    else change(wholeOf(balance));
  };
  return {
    amount,
    setAmount: change,
    /** Clears an amount that was sent, unless the user has changed it. */
    dropSent: (sent: string) => setAmount(clearIfUnchanged(sent)),
    payPart,
    isFinding,
  };
};

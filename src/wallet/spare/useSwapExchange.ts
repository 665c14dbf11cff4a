import { useEffect, useRef, useState } from 'react';
import { $st, type Translate } from '@/base/texts/translate';
import { isBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { conversionLockKey, convertCoin } from '@/wallet/swap/conversion';
import { type SwapRange, swapRangeProblem } from '@/wallet/swap/swapLimits';
import { readAmount } from '@/wallet/withdrawal/amount';

// Spare: a conversion on the way to an investment. No form converts by itself today.

interface Options {
  /** The coin that is needed. */
  base: string;
  /** The coin that is given for it. */
  quote: string;
  /** How much is given, as a decimal text. */
  amount: string;
  isFocused?: boolean;
}

interface SwapParameters {
  /** Of the pair, at which the user has seen what comes of it. */
  price: string;
}

/**
 * Gets a form the coin that it needs for one that the user has: the first call converts, and its callback hears how much
 * has come. Later calls for the same amount hear it at once. A new amount needs a new conversion.
 */
export const useSwapExchange = ({ base, quote, amount, isFocused = true }: Options) => {
  const chosen = [base, quote, amount].join('/');
  const [result, setResult] = useState<string>();
  const [last, setLast] = useState(chosen);
  if (chosen !== last) {
    setLast(chosen);
    if (amount) setResult(undefined);
  }
  // What is chosen by the time of the answer, and whether the form is still there.
  const current = useRef({ chosen: '', isFocused });
  useEffect(() => {
    current.current = { chosen, isFocused };
    return () => {
      current.current = { chosen: '', isFocused: false };
    };
  }, [chosen, isFocused]);

  const start = (onReady: (result: string) => void, { price }: SwapParameters) => {
    if (result !== undefined) {
      onReady(result);
      return;
    }
    if (isBusy(conversionLockKey)) return;
    ProgressHud.show();
    void convertCoin({ base, quote, side: 'buy', amount, price }, (end) => {
      reportOutcome($st('swap_done'))(end);
      if (end.end !== 'accepted' || current.current.chosen !== chosen) return;
      if (end.reply === undefined) return;
      const { received } = end.reply;
      setResult(received);
      if (current.current.isFocused) onReady(received);
    }).finally(ProgressHud.dismiss);
  };
  return [start, Number(result ?? 0)] as const;
};

/** Whether an amount may be sent. The user is told why not. */
export const checkTotalOrderBalance = (st: Translate, text: string, range?: SwapRange): boolean => {
  const amount = readAmount(text);
  if (!range || amount === undefined) return false;
  const problem = swapRangeProblem(st, amount, range);
  if (problem !== undefined) toast(problem);
  return problem === undefined;
};

import type { QuickSwapSetting } from '@/onchain/swap/quickSetting';
import { saleAmountOf } from '@/onchain/swap/swapAmounts';
import { loadSwapFacts } from './loadSwapFacts';
import { confirmAndSend, type SwapRequest } from './offerSwap';

interface QuickSwap extends Pick<
  SwapRequest,
  'fromCoin' | 'toCoin' | 'settings' | 'isStillWaiting' | 'adjust'
> {
  isBuy: boolean;
  quickSetting: QuickSwapSetting;
}

/**
 * Runs a quick trade in the on-chain wallet: one tap buys a token for a preset amount of ETH, or sells a preset share of the
 * balance. Loads a quote, asks for a confirmation, and sends the swap. Resolves once the swap was sent, or isn't going to be. Throws
 * if required data can't be loaded.
 */
export const recallQuickSwap = async ({ isBuy, quickSetting, ...swap }: QuickSwap): Promise<void> => {
  const { buyAmount, sellPercent } = quickSetting;
  const purchase: SwapRequest = { ...swap, amountOf: () => buyAmount };
  const sale: SwapRequest = {
    ...swap,
    amountOf: (balance, decimals) => saleAmountOf(balance, sellPercent, decimals),
    share: sellPercent,
  };
  const request = isBuy ? purchase : sale;
  await confirmAndSend(request, await loadSwapFacts(request));
};

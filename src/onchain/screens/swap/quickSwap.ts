import { $st } from '@/base/texts/translate';
import { isUnanswered } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { WalletParseErrorUtils } from '@/onchain/errors';
import { feesOf } from '@/onchain/operations/chosenFees';
import { operationLockKey, swapWishOf } from '@/onchain/operations/operationKinds';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { runOperation } from '@/onchain/screens/operations/runOperation';
import { approvalGas } from '@/onchain/swap/approvalGas';
import { approveStatus } from '@/onchain/swap/approveStatus';
import type { QuickSwapSetting } from '@/onchain/swap/quickSetting';
import type { SwapSettings } from '@/onchain/swap/settings';
import { soldOf } from '@/onchain/swap/swapAmounts';
import {
  isApproved,
  isEth,
  judgedToken,
  swapChoice,
  type SwapFacts,
  withPrice,
} from '@/onchain/swap/swapFacts';
import { askedFor, swapQuote } from '@/onchain/swap/swapQuote';
import { warningsOf } from '@/onchain/swap/warnings';
import { allowSwap } from './allowSwap';

interface WantedSwap {
  fromCoin: WalletToken;
  toCoin: WalletToken;
  settings: SwapSettings;
  /** Of the paid token, in whole ones, by what there is of it. */
  amountOf: (balance: string, decimals: number | undefined) => string;
  /** Percent of what there is, where that was chosen in place of an amount. */
  share?: string;
  /** As a page knew it that has watched: nobody knows whether the same was swapped before. */
  isUnanswered?: boolean;
  /** Whether the user still waits for it, where they asked. */
  isWanted: () => boolean;
  /** Leads to the settings. */
  adjust?: () => unknown;
  onEnd?: (end: ChangeOutcome<{ tx_id: string }>) => void;
}
interface QuickSwap extends Omit<WantedSwap, 'amountOf' | 'share' | 'isUnanswered'> {
  isBuy: boolean;
  quickSetting: QuickSwapSetting;
}

/** An answer, or why there is none. */
const settle = async <Answer>(question: Question<Answer>) => {
  try {
    return { data: await queries.fetch(question) };
  } catch (error) {
    return { error };
  }
};

/** Gathers what a swap page would show over time. Only what nothing can be said without makes it fail. */
const gather = async (swap: WantedSwap): Promise<SwapFacts> => {
  const { fromCoin, toCoin, settings } = swap;
  const addresses = [fromCoin.token_address, toCoin.token_address];
  const judged = judgedToken({ in_token: fromCoin, out_token: toCoin }).token_address;
  const [prices, balance, ethBalance, recommended, price, security] = await Promise.all([
    queries.fetch(WalletAccountService.getAssetPriceList(addresses.toSorted())),
    queries.fetch(WalletAccountService.getTokenBalanceInfo(fromCoin.token_address)),
    queries.fetch(WalletAccountService.getTokenBalanceInfo(ETH_ADDRESS)),
    settle(WalletAccountService.getRecommendSlippage(judged)),
    queries.fetch(WalletAccountService.getGasPrice()),
    settle(WalletAccountService.getTokenSecurityInfo(judged)),
  ]);
  const pair = { in_token: withPrice(fromCoin, prices), out_token: withPrice(toCoin, prices) };
  const { in_token } = pair;
  const amount = swap.amountOf(balance, in_token.decimals);
  const slippage = settings.newSlippage ?? recommended.data;
  if (slippage === undefined) throw recommended.error;
  const asked = askedFor(pair, amount, slippage);
  const [quote, approval, isLost] = await Promise.all([
    asked && settle({ ...swapQuote(asked), freshFor: 0 }),
    asked && !isEth(in_token) ? queries.fetch(approveStatus(asked.in_token, asked.in_amount)) : undefined,
    asked && isUnanswered(operationLockKey, swapWishOf(asked, swap.share)),
  ]);
  return {
    ...pair,
    amount,
    balance,
    ethBalance,
    quote: quote?.data,
    quoteError: quote?.error,
    fees: feesOf(price, settings.gasType, quote?.data?.gas_limit),
    ethPrice: price.eth_usd_price,
    approval,
    security: security.data,
    isSecurityFailed: security.data === undefined,
    slippage,
    recommendedSlippage: recommended.data,
    isUnanswered: swap.isUnanswered ?? isLost,
  };
};

/** Why nothing could be asked for. */
const whyNone = ({ amount }: SwapFacts): string =>
  $st(Number(amount) > 0 ? 'onchain_swap_uncountable' : 'trade_wallet_error_40010400_insufficient_balance');

/** Shows what would be swapped, and swaps it once the user has confirmed it. */
const offer = async (swap: WantedSwap, facts: SwapFacts): Promise<void> => {
  const { settings, share, adjust, onEnd } = swap;
  if (!swap.isWanted()) return;
  if (facts.approval?.approve_status === 'pending') {
    toast($st('onchain_swap_allowing'), 4000);
    return;
  }
  if (!isApproved(facts) && facts.approval) {
    const [price, gas] = await Promise.all([
      queries.fetch(WalletAccountService.getGasPrice()),
      queries.fetch(approvalGas(facts.in_token.token_address, facts.approval.contract_address)),
    ]);
    await allowSwap(facts, feesOf(price, settings.gasType, gas));
    return;
  }
  const warnings = warningsOf(facts, $st);
  const choice = swapChoice(facts, settings.newSlippage === undefined);
  if (choice) {
    const end = await runOperation(
      'swap',
      { ...choice, share },
      { warnings, renew: () => renewSwap(swap), adjust },
    );
    onEnd?.(end);
    return;
  }
  const isAsked = facts.quote !== undefined || facts.quoteError !== undefined;
  toast(warnings[0]?.message ?? (isAsked ? $st('onchain_error') : whyNone(facts)), 4000);
};

/** Offers a swap at the price of now, whose last one has run out. */
export const renewSwap = async (swap: WantedSwap): Promise<void> => {
  ProgressHud.show();
  try {
    const facts = await gather(swap).finally(ProgressHud.dismiss);
    await offer(swap, facts);
  } catch (error) {
    toast(WalletParseErrorUtils.getErrorMessage(error, $st), 4000);
  }
};

/** Offers what one tap trades. */
export const recallQuickSwap = async ({ isBuy, quickSetting, ...swap }: QuickSwap): Promise<void> => {
  const { buyAmount, sellPercent } = quickSetting;
  const wanted: WantedSwap = {
    ...swap,
    ...(isBuy
      ? { amountOf: () => buyAmount }
      : {
          amountOf: (balance, decimals) => soldOf(balance, sellPercent, decimals),
          share: sellPercent,
        }),
  };
  await offer(wanted, await gather(wanted));
};

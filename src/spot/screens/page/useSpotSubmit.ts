import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { clearIfUnchanged } from '@/change/clearIfUnchanged';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { readTicker } from '@/market/ticker/useDisplayedTicker';
import {
  DeclarationConfirmCommonKey,
  useInnovativeSymbolDeclarationConfirm,
} from '@/market/views/declaration/useInnovativeSymbolDeclarationConfirm';
import type { useSpotSlippageLogic } from '@/spot/oneClick/spotSlippage';
import { useSpotFees } from '@/spot/orders/fees';
import { submitOneClickOrder } from './submitOneClickOrder';
import { submitSpotOrder } from './submitSpotOrder';
import { submitStopLimit } from './submitStopLimit';
import { orderOf, type SpotEntry } from './useSpotEntry';
import type { SpotFunds } from './useSpotFunds';

interface CalculatedForm {
  entry: SpotEntry;
  /** The balance, and an error text if it is too low. */
  funds: SpotFunds;
  /** Slippage limit of one-click orders. */
  slippageLimit: ReturnType<typeof useSpotSlippageLogic>;
}

/** Returns a function that submits the order in the form. */
export const useSpotSubmit = (symbol: ExchangeSymbol, { entry, funds, slippageLimit }: CalculatedForm) => {
  const { createOrderVerify: askUserToVerify } = useCreateOrderCheck();
  // Before the first order in the innovation zone, asks the user to confirm that they know the risks.
  const mayTrade = useInnovativeSymbolDeclarationConfirm(DeclarationConfirmCommonKey);
  // Post-only orders wait in the order book, and pay the maker fee.
  const { maker: waitingFeeRate, taker: feeRate } = useSpotFees(symbol);
  return useStableCallback(() => {
    // Sends nothing: the form already shows this error below the amount.
    if (funds.shortage) return undefined;
    const options = {
      available: funds.available,
      askUserToVerify,
      mayTrade,
      // Clears the amount, unless the user has typed another one since.
      clearForm: () => entry.setAmount(clearIfUnchanged(entry.amount)),
      feeRate,
      waitingFeeRate,
      // 0 if no price is displayed.
      displayedPrice: readTicker(symbol.base, symbol.quote)?.latest ?? 0,
    };
    const { mode, order } = orderOf(symbol, entry);
    const { slippage, isAiSlippage } = slippageLimit;
    if (mode === 'ONE_CLICK') return submitOneClickOrder({ ...order, slippage, isAiSlippage }, options);
    if (mode === 'stop_limit_pro') return submitStopLimit(order, options);
    return submitSpotOrder(order, options);
  });
};

import { precheckAddPosition } from '@/futures/oneClick/OneClickAPI';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useFeeRate } from '@/futures/pair/feeRates';
import { useLeverageTiers } from '@/futures/pair/leverageTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useTicker } from '@/market/ticker/useTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { liquidationAfterAdding } from './liquidationAfterAdding';

interface Options {
  order: OneClickOrder;
  /** The traded pair. */
  pair: ExchangeSymbol;
  /** The same pair, except for coin-margined ones: these are traded at 1 ÷ the displayed price. */
  displayedPair: ExchangeSymbol;
  /** Margin to add, in the quote coin of the traded pair. */
  amount: string;
  isValidAmount: boolean;
}

/**
 * Asks the server whether an amount can be added to a one-click position (`check`). Also returns the latest price, and the
 * liquidation price after adding.
 */
export const useAddPreview = ({ order, pair, displayedPair, amount, isValidAmount }: Options) => {
  const { hm_order_id, base, quote, symbolMode } = order;
  // The amount is part of the key, so that a late response is never used for another amount.
  const check = useQuery({
    key: ['oneClickAdd', hm_order_id, amount],
    queryFn: () => precheckAddPosition({ hm_order_id, quote_invest: amount }),
    enabled: isValidAmount,
  });
  const tradedPrice = useTicker({ base, quote })?.latest;
  const tiers = useLeverageTiers(pair.symbol).data?.rows;
  const { taker: fee } = useFeeRate(pair.symbol);
  const getTradedLiquidation = () => {
    if (!isValidAmount || !check.data) return undefined;
    const { liquidate_price } = check.data;
    if (Number(liquidate_price) > 0) return liquidate_price;
    // The server omits the price or returns 0 if it hasn't calculated it.
    return liquidationAfterAdding(order, { added: amount, latest: tradedPrice, tiers, fee });
  };
  const toDisplayedPrice = (price?: string) => parsePriceForMode(price, displayedPair, symbolMode);
  return {
    check,
    tradedPrice,
    displayedPrice: toDisplayedPrice(
      tradedPrice === undefined ? undefined : new SafeDecimal(tradedPrice).toFixed(),
    ),
    displayedLiquidationAfter: toDisplayedPrice(getTradedLiquidation()),
  };
};

import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { SnarlowProcessor } from '@/market/meme/SnarlowProcessor';
import { slippageOf } from '@/market/meme/tradePriceRange';
import { priceFormat } from '@/market/pair/priceFormat';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { useSpotFeeRate } from '@/spot/orders/fees';
import type { QuickTrade } from './submitQuickTrade';

/**
 * Rows for a market order of a meme coin: latest price, and estimated payout, fee and slippage. Updated with the price and the
 * order book. `SnarlowProcessor` calculates them: Snarlow is the servers' name for the market of meme coins.
 */
export const useTradeEstimates = (
  { symbol, side, amount }: Omit<QuickTrade, 'isDoubleSell'>,
  isActive: boolean,
) => {
  const st = useStr();
  const num = useNum();
  const isBuy = side === 'BUY';
  const direction = isBuy ? 'buy' : 'sell';
  const range = SnarlowProcessor.useTradePriceRange({
    symbolInfo: symbol,
    side: direction,
    // The value of a purchase, or the quantity of a sale.
    tradeValue: amount,
    isActive: isActive && Number(amount) > 0,
  });
  const latest = useDisplayedTicker(symbol)?.latest;
  const feeRate = useSpotFeeRate(symbol);
  const slippage = range && slippageOf(direction, range);
  // The visible order book is too small for the order, so its slippage is higher than that of the last level.
  const isBeyondBook = range && (isBuy ? range.buyHigh : range.sellLow) === undefined;
  // The misspelled names are part of its interface.
  const { eslimateOrderAmountDisplay: payoutText, eslimateOrderFeeDisplay: feeText } =
    SnarlowProcessor.calcEslimatepParams({
      tradeValue: amount,
      symbolInfo: symbol,
      side: direction,
      feeRate: feeRate === undefined ? '' : String(feeRate),
      slippageValue: slippage ?? '',
      latestPrice: latest === undefined ? '' : String(latest),
      $num: num,
    });
  const price = latest === undefined ? '--' : num(latest, priceFormat(symbol));
  return [
    {
      leftText: st('meme.buy.secondCheck.price'),
      rightText: `${price} ${symbol.quoteDisplay}`,
    },
    {
      leftText: st(isBuy ? 'meme.buy.secondCheck.amount' : 'meme.sell.secondCheck.amount'),
      rightText: payoutText,
    },
    { leftText: st('meme_fee'), rightText: feeText },
    {
      leftText: st('meme.buy.secondCheck.slippage'),
      rightText:
        slippage === undefined
          ? '--'
          : `${isBeyondBook ? '> ' : ''}${num(slippage, { style: 'percent', precision: 2, pad: true })}`,
    },
  ];
};

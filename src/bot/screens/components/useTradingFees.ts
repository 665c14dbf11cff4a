import { useFeeRate as useSpotFee } from '@/bot/grid/feeRate';
import { useKnownFeeRate } from '@/futures/pair/feeRates';
import type { CoinPair } from '@/market/quotation/PairItem';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import { toNumberOrNaN } from '@/network/answer/fields';
import { isDollar } from '@/network/edition/dollarCoins';

const isPerpetual = ({ base }: CoinPair) => base.endsWith('.PERP');

/** Spot pair on which a bot's coins are sold. */
const spotPairOf = ({ base, quote }: CoinPair) =>
  // Coin-margined bots have the coin as their quote.
  isPerpetual({ base, quote }) && !isDollar(quote)
    ? { base: quote, quote: 'USDT' }
    : { base: base.replace('.PERP', ''), quote };

/**
 * The user's fee rates for the trades of a bot, as fractions; `NaN` while loading. `perpetual`: key of its futures pair, if that isn't
 * `pair`.
 */
export const useTradingFees = (pair: CoinPair, perpetual = isPerpetual(pair) ? getSymbolKey(pair) : '') => {
  const spotPair = spotPairOf(pair);
  const spotFee = useSpotFee(spotPair);
  const spotTakerFee = useSpotFee(spotPair, 'taker');
  const futuresFees = useKnownFeeRate(perpetual);
  return {
    spotFee: toNumberOrNaN(spotFee),
    spotTakerFee: toNumberOrNaN(spotTakerFee),
    futuresFee: toNumberOrNaN(futuresFees?.taker),
    futuresMakerFee: toNumberOrNaN(futuresFees?.maker),
  };
};

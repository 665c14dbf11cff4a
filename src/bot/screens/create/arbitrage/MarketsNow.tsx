import { useStr } from '@/base/texts/translate';
import { useFSAPriceGap } from '@/bot/arbitrage/useFSAPriceGap';
import { ParamsList } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useFundingRateText } from '@/market/views/orderBook/useFundingRate';

/** Live funding rate and price gap. Separate, so that the form does not render with them. */
export const MarketsNow = ({ spot, perpetual }: { spot: ExchangeSymbol; perpetual: ExchangeSymbol }) => {
  const st = useStr();
  const funding = useFundingRateText(perpetual, useFuturesIndex(perpetual));
  const gap = useFSAPriceGap(spot, perpetual);
  return (
    <ParamsList
      data={[
        {
          title: st('arbitrage_funding'),
          value: funding,
          explanation: st('arbitrage_funding_text'),
        },
        // The coin-margined perpetual has an inverted price, which can't be compared.
        ...(perpetual.quote === spot.quote
          ? [{ title: st('arbitrage_gap'), value: gap, explanation: st('arbitrage_gap_text') }]
          : []),
      ]}
    />
  );
};

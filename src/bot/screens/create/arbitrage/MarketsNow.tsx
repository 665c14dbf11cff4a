import { useStr } from '@/base/texts/translate';
import { useFSAPriceGap } from '@/bot/arbitrage/useFSAPriceGap';
import { ParamsList } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useFundingRateText } from '@/market/views/orderBook/useFundingRate';

/** What the two markets pay and cost now. These lines live by themselves: the form stays as it is. */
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
        // The coin-margined perpetual is priced the other way round.
        ...(perpetual.quote === spot.quote
          ? [{ title: st('arbitrage_gap'), value: gap, explanation: st('arbitrage_gap_text') }]
          : []),
      ]}
    />
  );
};

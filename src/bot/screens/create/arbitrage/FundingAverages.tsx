import { usePageActive } from '@/base/activity/usePageActive';
import { useTranslators } from '@/base/texts/numbers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { CMFundingRatePublish$, FundingRatePublish$ } from '@/market/quotation/funding/FundingRatePublish';
import { useLatest } from '@/market/quotation/useLatest';
import { Figures } from '../../pieces/Figures';

const spans = [7, 30, 180] as const;

interface Props {
  perpetual: ExchangeSymbol;
  /** It is paid in its own coin. */
  isCoinMargined: boolean;
}

/** What the perpetual has paid at each turn, on average: on this the choice of a pair hangs. */
export const FundingAverages = ({ perpetual, isCoinMargined }: Props) => {
  const { $st, $num } = useTranslators();
  const rates = useLatest(String(isCoinMargined), usePageActive(), () =>
    isCoinMargined ? CMFundingRatePublish$ : FundingRatePublish$,
  );
  const known = rates?.find(({ base, quote }) => base === perpetual.base && quote === perpetual.quote);
  return (
    <Figures
      rows={spans.map((days) => {
        const average = known?.[`average_${days}days`];
        const title = $st('arbitrage_average', { days });
        if (average === undefined) return { title };
        // A coin-margined one is quoted the other way round, and so is its rate.
        const rate = isCoinMargined ? -average : average;
        return {
          title,
          value: $num(rate, { style: 'percent', precision: 4, sign: 'always' }),
          tone: rate < 0 ? 'fall' : 'rise',
        };
      })}
    />
  );
};

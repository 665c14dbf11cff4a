import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ParamsList } from '@/component/row/ParamsList';
import { CMFundingRatePublish$, FundingRatePublish$ } from '@/market/quotation/funding/FundingRatePublish';
import { useLatest } from '@/market/quotation/useLatest';

const spans = [7, 30, 180] as const;

interface Props {
  /** The perpetual, as its own market names it. */
  swap: { base: string; quote: string };
  /** It is paid in its own coin. */
  isCoinMargined: boolean;
  /** Told to holders of both sides: what one of them gets, the other pays. */
  isForBoth?: boolean;
}

/** What the perpetual has paid at each turn, on average: on this the choice of a pair hangs. */
export const FundingAverages = ({ swap, isCoinMargined, isForBoth = false }: Props) => {
  const st = useStr();
  const num = useNum();
  const rates = useLatest(String(isCoinMargined), usePageActive(), () =>
    isCoinMargined ? CMFundingRatePublish$ : FundingRatePublish$,
  );
  const known = rates?.find(({ base, quote }) => base === swap.base && quote === swap.quote);
  return (
    <ParamsList
      data={spans.map((days) => {
        const average = known?.[`average_${days}days`];
        const title = st('arbitrage_average', { days });
        if (average === undefined) return { title };
        const shape = { style: 'percent', precision: 4, pad: true } as const;
        if (isForBoth) return { title, value: num(average, shape) };
        return {
          title,
          value: num(average, { ...shape, sign: 'always' }),
          tone: average < 0 ? 'fall' : undefined,
        };
      })}
    />
  );
};

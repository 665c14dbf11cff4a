import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { CMFundingRatePublish$, FundingRatePublish$ } from '@/market/quotation/funding/FundingRatePublish';
import { useLatestValue } from '@/market/quotation/useLatestValue';

const periods = [7, 30, 180] as const;

interface Props {
  /** Pair of the perpetual as in the stream of rates, which lists coin-margined ones as "BTC.CMSWAP" in "USD". */
  swap: { base: string; quote: string };
  /** Coin-margined perpetuals pay funding in the coin itself, and have their own stream of rates. */
  isCoinMargined: boolean;
  /** Shows the rates for longs and shorts, without plus signs and colors: one side pays what the other receives. */
  isForBoth?: boolean;
}

/** Average funding rates of a perpetual. */
export const FundingAverages = ({ swap, isCoinMargined, isForBoth = false }: Props) => {
  const st = useStr();
  const num = useNum();
  const { isDark } = useTheme();
  const rates = useLatestValue(String(isCoinMargined), usePageActive(), () =>
    isCoinMargined ? CMFundingRatePublish$ : FundingRatePublish$,
  );
  /** By design, titles are coloured in light mode only. Negative values are coloured in both modes. */
  const titleToneOf = (isNegative: boolean) => {
    if (isDark) return undefined;
    return isNegative ? 'fall' : 'rise';
  };
  const averages = rates?.find(({ base, quote }) => base === swap.base && quote === swap.quote);
  return (
    <ParamsList
      data={periods.map((days) => {
        const average = averages?.[`average_${days}days`];
        const title = st('arbitrage_average', { days });
        if (average === undefined) return { title };
        const format = { style: 'percent', precision: 4, pad: true } as const;
        if (isForBoth) return { title, value: num(average, format) };
        const isNegative = average < 0;
        return {
          title,
          titleTone: titleToneOf(isNegative),
          value: num(average, { ...format, sign: 'always' }),
          tone: isNegative ? 'fall' : undefined,
        };
      })}
    />
  );
};

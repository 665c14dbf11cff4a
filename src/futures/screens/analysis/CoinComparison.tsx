import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { type BenchmarkCoin, type BenchmarkDay, combineWithBenchmark } from '@/futures/records/coinBenchmark';
import { cumulativeReturnsOf, type ProfitDay } from '@/futures/records/profitDays';
import { returnFormat } from '@/network/number/moneyFormat';
import { DayCard } from './DayCard';

const coins = [
  { key: 'BTC', title: 'BTC' },
  { key: 'ETH', title: 'ETH' },
] as const;

interface Props {
  days: readonly ProfitDay[];
  /** Daily candles of the coin. Undefined while loading. */
  benchmark?: readonly BenchmarkDay[];
  coin: BenchmarkCoin;
  onChooseCoin: (coin: BenchmarkCoin) => void;
}

/** Compares the return of the account with the price changes of a coin. */
export const CoinComparison = ({ benchmark, coin, onChooseCoin, ...props }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { isDark } = useTheme();
  const [purple, yellow] = isDark ? (['#A78BFA', '#FACC15'] as const) : (['#7C3AED', '#B7870B'] as const);
  // Both start at the first day with data for both. `rates`: price changes of the coin since then, as fractions; undefined for
  // days without a candle.
  const { days, rates } = combineWithBenchmark(props.days, benchmark);
  // Undefined for all days if the return of one is unknown.
  const accountReturns = cumulativeReturnsOf(days);
  // Days without data repeat the last value.
  const coinReturns = rates.map(
    (_, index) => rates.slice(0, index + 1).findLast((rate) => rate !== undefined) ?? 0,
  );
  const percent = (value?: number) => (value === undefined ? '--' : num(value, returnFormat));
  const indexOf = (day: ProfitDay) => days.indexOf(day);
  return (
    <DayCard
      title={st('profit_analysis_compared')}
      kind="line"
      days={days}
      valueOf={(day) => accountReturns?.[indexOf(day)] ?? 0}
      compared={coinReturns}
      // Drawn only if both lines have data.
      isDrawn={accountReturns !== undefined && rates.some((rate) => rate !== undefined)}
      textOf={(day) => [
        {
          title: st('profit_analysis_account'),
          value: percent(accountReturns?.[indexOf(day)]),
          color: purple,
        },
        { title: coin, value: percent(rates[indexOf(day)]), color: yellow },
      ]}
    >
      <ChoicePills choices={coins} chosen={coin} onChoose={onChooseCoin} style={style.coins} />
    </DayCard>
  );
};

const styles = createStyles(() => ({ coins: { marginHorizontal: -16 } }));

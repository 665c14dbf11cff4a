/*
 * Draws a scrolling page that shows a futures account's profit over a chosen period, with a card
 * each for daily profit, asset value and the comparison with a coin. `Analysis` holds the period
 * and the coin as its only state and hands both to `useProfitAnalysis`, whose results feed the
 * headline, the figures and the cards. A new period or coin therefore reaches the cards through
 * that hook, not directly. Each card gets its days from here and keeps its own selected day. A
 * custom period comes from two sheets opened one after the other, and takes effect only after the
 * second choice.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useValueText } from '@/base/currency/shownValue';
import { DataReportTool } from '@/base/report/DataReportTool';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DayChoice } from '@/component/date/DayChoice';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { FigureGrid } from '@/component/row/FigureGrid';
import { openSheet } from '@/component/sheet/appSheet';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import type { BenchmarkCoin } from '@/futures/records/coinBenchmark';
import { type PeriodChoice, useProfitAnalysis } from '@/futures/records/profitAnalysis';
import type { ProfitDay } from '@/futures/records/profitDays';
import { WithFuturesAccount } from '@/futures/screens/account/WithFuturesAccount';
import { assetPoster, dayPoster } from '@/futures/share/dayPosters';
import { toNumberOrZero } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { startOfDay } from '@/network/date/days';
import { returnFormat } from '@/network/number/moneyFormat';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { openPoster } from '@/share/openPoster';
import { CoinComparison } from './CoinComparison';
import { DayCard } from './DayCard';

/**
 * Sends a usage event to Firebase alone, the one channel in the list.
 */
const report = (name: string) => DataReportTool.reportEvent(name, [DATA_REPORT_CHANNEL.enumFirebase]);

/**
 * Opens a sheet with `selectedDay` preselected. `onSelect` runs only when a day is chosen; closing
 * the sheet calls nothing, so the caller's state stays as it was.
 */
const chooseDay = (title: string, selectedDay: Date, onSelect: (day: Date) => void) => {
  // Yesterday, as periods never include the current day.
  const last = new Date(startOfDay(now(), -1));
  // The handlers below refer to `close` before it is assigned. That works because they run on a
  // later tap, not while the element is created.
  const close = openSheet(
    <DayChoice
      title={title}
      chosen={selectedDay}
      last={last}
      onClose={() => close()}
      onChoose={(day) => {
        // Closes this sheet first, because `onSelect` may open the next one, as `chooseDays` does
        // for the last day.
        close();
        onSelect(day);
      }}
    />,
  );
};

/**
 * Bars of each day's profit. The poster gets the same amount text as the card, but without the
 * return.
 */
const ProfitDays = ({ days }: { days: readonly ProfitDay[] }) => {
  const st = useStr();
  const num = useNum();
  const valueText = useValueText();
  const amountOf = ({ amount }: ProfitDay) => valueText(amount, { sign: 'always' });
  /** Adds the daily return, if known. */
  const textOf = (day: ProfitDay) => {
    // Compared with undefined rather than tested for truth, so a return of zero is still added in
    // brackets.
    const { daily_pnl_yield: rate } = day;
    if (rate === undefined) return amountOf(day);
    return `${amountOf(day)} (${num(rate, returnFormat)})`;
  };
  return (
    <DayCard
      title={st('profit_every_day')}
      kind="bars"
      days={days}
      valueOf={({ amount }) => toNumberOrZero(amount)}
      textOf={textOf}
      onShare={(day) => {
        // Reported before the poster opens, so the event counts taps on the button, not completed
        // shares.
        report('futures_pnl_daily_share');
        openPoster(dayPoster(days, day, amountOf(day)));
      }}
    />
  );
};

const AssetTrend = ({ days }: { days: readonly ProfitDay[] }) => {
  const st = useStr();
  const valueText = useValueText();
  // Days without a value are left out, as `Number(undefined)` would put NaN into the line. The
  // poster gets this shorter list too, so the shared day is always part of it. If no day has a
  // value, the card renders nothing.
  const daysWithValue = days.filter(({ assets }) => assets !== undefined);
  return (
    <DayCard
      title={st('asset_trend')}
      kind="line"
      days={daysWithValue}
      valueOf={({ assets }) => Number(assets)}
      textOf={({ assets }) => valueText(assets)}
      onShare={(day) => {
        report('futures_pnl_asset_share');
        openPoster(assetPoster(days, day));
      }}
    />
  );
};

const Analysis = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const { year_day } = useDateFormatter();
  const valueText = useValueText();
  // Either the key of a preset or an object with `beginTime` and `endTime`. `isCustomPeriod` below
  // tells the two apart by type.
  const [period, setPeriod] = useState<PeriodChoice>('7days');
  const [coin, setCoin] = useState<BenchmarkCoin>('BTC');
  const { firstDay, lastDay, days, periodPnl, todayPnl, totalPnl, benchmark, isLoading, error, refresh } =
    useProfitAnalysis(period, coin);
  const isCustomPeriod = typeof period === 'object';
  /** Selects the first day, then the last one. They can be selected in any order. */
  const chooseDays = () => {
    // The period on display when the sheet opens; its ends are the preselected days.
    const [from, to] = [new Date(firstDay), new Date(lastDay)];
    // Nothing changes until both days are chosen, so leaving either sheet keeps the old period.
    // Example with 1 to 7 May on display: choosing 10 May opens the second sheet at 10 May, as
    // that is later than 7 May. Choosing 4 May there swaps the two, giving 4 to 10 May. Choosing
    // the same day twice gives a period of one day.
    chooseDay(st('profit_analysis_from'), from, (first) =>
      chooseDay(st('profit_analysis_to'), first > to ? first : to, (last) =>
        setPeriod(first > last ? { beginTime: last, endTime: first } : { beginTime: first, endTime: last }),
      ),
    );
  };
  const profitText = (value?: string) => valueText(value, { sign: 'always' });
  // An unknown profit counts as zero here, for the colour only; the text is made from `periodPnl`
  // itself.
  const profit = Number(periodPnl ?? 0);
  // False for a zero profit, which React Native ignores in a style array, so the text keeps the
  // colour of `total`.
  const color = profit !== 0 && (profit < 0 ? style.down : style.up);
  // Days that are already there stay visible without a message, even after an error. An empty list
  // counts as "no data" only if there is no error; otherwise, and while `days` is undefined, the
  // loading or error view with its retry appears.
  const placeholder = () => {
    if (days?.length) return null;
    if (days && !error) return <EmptyComponent text={st('profit_analysis_none')} />;
    return <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refresh} />;
  };
  // The charts render nothing if `days` is empty.
  return (
    <>
      <ChoicePills
        choices={[
          { key: '7days', title: st('word_7_days') },
          { key: '30days', title: st('word_30_days') },
          { key: 'custom', title: st('profit_analysis_custom') },
        ]}
        chosen={isCustomPeriod ? 'custom' : period}
        onChoose={(key) => (key === 'custom' ? chooseDays() : setPeriod(key))}
      />
      <ScrollView contentContainerStyle={[style.page, { paddingBottom: bottom + 24 }]}>
        <View style={style.period}>
          <Text style={style.caption}>
            {`${st('profit_analysis_period')} · ${year_day(firstDay)} – ${year_day(lastDay)}`}
          </Text>
          <Text style={[style.total, color]}>{profitText(periodPnl)}</Text>
        </View>
        <FigureGrid
          figures={[
            { title: st('profit_analysis_today'), value: profitText(todayPnl) },
            { title: st('profit_analysis_total'), value: profitText(totalPnl) },
          ]}
        />
        {placeholder()}
        {days && <ProfitDays days={days} />}
        {days && <AssetTrend days={days} />}
        {days && <CoinComparison days={days} benchmark={benchmark} coin={coin} onChooseCoin={setCoin} />}
      </ScrollView>
    </>
  );
};

/** Profit and value of the futures account over a period. */
export default function FuturesProfitAnalysis() {
  // `Analysis` is a component of its own so that its hooks run inside both wrappers instead of
  // here, above them.
  return (
    <SignedInPage title={useStr()('futures_profit_analysis')}>
      <WithFuturesAccount>
        <Analysis />
      </WithFuturesAccount>
    </SignedInPage>
  );
}

/**
 * `up` and `down` must follow `total` in the style array, as the later colour wins.
 */
const styles = createStyles((t) => ({
  page: { gap: 16, padding: 16 },
  period: { alignItems: 'flex-start' },
  caption: { ...font.label, color: t.secondary },
  total: { ...font.hero, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  up: { color: t.increase },
  down: { color: t.decrease },
}));

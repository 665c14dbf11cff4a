/*
 * Shows the signals of a published bot twice for the selected coin: as marks on a candlestick
 * chart, and as a list below it. The selected coin is state of the section and is passed to both,
 * so they change together. The chart's code is loaded lazily, and its signals are fetched again
 * every minute while the page is active.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { signalsForChart } from '@/bot/detail/records/signals';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { Signals } from '@/bot/screens/detail/records/Signals';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { lazyView } from '@/component/loading/lazyView';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { Interval } from '@/market/chart/Interval';
import { coinName } from '@/market/pair/coinName';
import { openCoinSheet } from '@/market/views/coin/openCoinSheet';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { Section } from './Section';

/**
 * Shared by the chart and its placeholder, so the list below doesn't jump when the chart has
 * loaded.
 */
const chartHeight = 300;
const { View: Chart } = lazyView(
  async () => {
    // The chart is shown once its texts are loaded too. `loadTexts` is awaited for its effect, so
    // its result is not taken from the array.
    const [{ IntervalChart }] = await Promise.all([
      import('@/market/views/chart/IntervalChart'),
      loadTexts('market'),
    ]);
    return IntervalChart;
  },
  { name: 'signal chart', fallback: <View style={{ height: chartHeight }} /> },
);

interface Props {
  bot: PublishedBot;
  /** One of the bot's coins. */
  base: string;
}

/** Candlestick chart of a coin with the signals for it. */
const SignalKLineChartView = ({ bot: { order }, base }: Props) => {
  const isActive = usePageActive();
  const symbol = useSymbol(base, order.quote);
  // `enabled` follows the page's activity, so a page in the background doesn't keep asking the
  // server.
  const { data: signals } = useQuery({
    ...signalsForChart(order, base),
    enabled: isActive,
    refetchInterval: minute,
  });
  // Keeps the same array between renders until `signals` changes, so the chart doesn't get new
  // trades each time. It stays undefined until the signals have loaded.
  const trades = useMemo(
    () => signals?.map(({ time, isBuy }) => ({ time, side: isBuy ? ('buy' as const) : ('sell' as const) })),
    [signals],
  );
  // Stands after the hooks, which must run in the same order on every render. Without a symbol
  // there is no quote or precision to draw with, so the chart is left out and the list remains.
  if (!symbol) return null;
  return (
    <Chart
      base={symbol.base}
      quote={symbol.quote}
      precision={symbol.precision}
      // Signals are days apart.
      first={Interval.hour_4}
      height={chartHeight}
      {...{ trades, isActive }}
    />
  );
};

/** Signals that a published bot follows, for one coin at a time. */
export const BotDetailSignalHistoryView = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const isVisible = usePageActive();
  // Bots with a single coin have no `ratios`.
  const coins = bot.ratios.length ? bot.ratios.map(({ base }) => base) : [bot.order.base];
  // `coins` has at least one element, so the first one is selected at the start: `ratios` for BTC
  // and ETH select BTC. Later changes of `bot` don't reset the selection.
  const [selectedBase, setSelectedBase] = useState(coins[0] ?? '');
  // Built once for both cases below: inside a button if there are several coins to choose from, or
  // in a plain row if there is one.
  const name = (
    <>
      <IconCoinMarket target={coinName(selectedBase)} size={20} />
      <Text style={style.name}>{coinName(selectedBase)}</Text>
    </>
  );
  // The `key` on the chart mounts a new one for each coin, so nothing of the previous coin's chart
  // state is kept. The list gets the new coin as a prop instead.
  return (
    <Section bot={bot} title={st('word_signals')} list="signals">
      {coins.length > 1 ? (
        <TouchableOpacity
          role="button"
          onPress={() => openCoinSheet({ coins, chosen: selectedBase, onChoose: setSelectedBase })}
          style={style.coin}
        >
          {name}
          <ChevronDown size={16} color={accent} />
        </TouchableOpacity>
      ) : (
        <View style={style.coin}>{name}</View>
      )}
      <SignalKLineChartView key={selectedBase} bot={bot} base={selectedBase} />
      <Signals bot={bot.order} base={selectedBase} isVisible={isVisible} />
    </Section>
  );
};

const styles = createStyles((t) => ({
  coin: {
    alignSelf: 'flex-start',
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
  },
  name: { ...font.body, fontWeight: '600', color: t.accent },
}));

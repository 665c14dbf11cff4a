/*
 * Shows a coin's recent funding rates as a bar chart, with the date and value of the chosen bar
 * above it. `RateHistory` owns the chosen coin, and the query depends on it, so choosing another
 * coin in the sheet loads other rates. `Rates` owns the chosen bar and has to be remounted for
 * another coin. Loading, failure and an empty answer each have their own view.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DayChart } from '@/component/drawing/DayChart';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { LoadingView } from '@/component/loading/LoadingView';
import { pastRates } from '@/earn/products/marketHistory';
import type { PastRate } from '@/earn/requests/products';
import { percentText } from '@/earn/views/percentText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { openCoinSheet } from '@/market/views/coin/openCoinSheet';
import { toNumberOrZero } from '@/network/answer/fields';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';

/** Number of displayed rates: three a day for two weeks. */
const count = 42;

interface CoinSelectorProps {
  /**
   * As used in requests. Only the label converts it to a display name.
   */
  coin: string;
  onPress: () => void;
}

/** The selected coin. A tap opens the list of the others. */
const CoinSelector = ({ coin, onPress }: CoinSelectorProps) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity role="button" hitSlop={{ top: 10, bottom: 10 }} onPress={onPress} style={style.coin}>
      <IconCoinMarket target={coin} size={16} />
      <Text style={style.name}>{SymbolDataProvider.getCoinDisplay(coin)}</Text>
      <ChevronDown size={12} color={accent} />
    </TouchableOpacity>
  );
};

/** Chart of the rates. The latest one is on the right, and selected at first. */
const Rates = ({ rates }: { rates: readonly PastRate[] }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute: date } = useDateFormatter();
  // Reverses a copy, as `rates` is the query's own data and must stay unchanged. The answer has
  // the latest rate first, while the chart needs it last.
  const chronological = rates.toReversed();
  // Stored by its time, as its index changes with the next response.
  const [selectedTime, selectTime] = useState<number>();
  const selectedIndex = chronological.findIndex(({ time }) => time === selectedTime);
  // No match means that nothing has been chosen yet, or that the chosen rate is no longer in the
  // answer. Both fall back to the latest: with 42 rates, -1 becomes 41.
  const index = selectedIndex < 0 ? chronological.length - 1 : selectedIndex;
  // For an empty list, the index is 0 - 1 = -1, which gives undefined and leads to the empty
  // state.
  const selectedRate = chronological[index];
  // Has to stay below the hooks, which must run in the same order on every render.
  if (!selectedRate) return <EmptyComponent showImage={false} text={st('earn_past_rates_none')} />;
  // The text shows the chosen rate as received, while the bars need plain numbers.
  return (
    <>
      <View style={style.row}>
        <Text style={style.quiet}>{date(selectedRate.time)}</Text>
        <Text style={style.rate}>{percentText(selectedRate.rate, num, 4)}</Text>
      </View>
      <DayChart
        kind="bars"
        label={st('earn_past_rates')}
        // One bar for each rate, not for each day.
        values={chronological.map(({ rate }) => toNumberOrZero(rate))}
        chosen={index}
        onSelectIndex={(newIndex) => selectTime(chronological[newIndex]?.time)}
      />
    </>
  );
};

interface Props {
  coins: readonly string[];
  /** Coin that is selected at first. */
  initialCoin: string;
}

/** Recent funding rates of a coin, the source of profit of arbitrage products. */
export const RateHistory = ({ coins, initialCoin }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Read at the first render only. A later change of `initialCoin` doesn't replace the user's
  // choice.
  const [coin, setCoin] = useState(initialCoin);
  // The coin is part of the query, so `data` can be undefined again after a change of coin.
  const { data, error, refetch } = useQuery(pastRates(coin, count));
  // Data takes precedence over an error: the retry view appears only if there is nothing to show.
  // The key on `Rates` discards the chosen time when the coin changes, as it would otherwise
  // select a bar of the new coin at that time.
  return (
    <View style={style.part}>
      <View style={style.row}>
        <Text role="heading" style={style.title}>
          {st('earn_past_rates')}
        </Text>
        {coins.length > 1 && (
          <CoinSelector
            coin={coin}
            onPress={() => openCoinSheet({ coins, chosen: coin, onChoose: setCoin })}
          />
        )}
      </View>
      {data && <Rates key={coin} rates={data} />}
      {!data &&
        (error ? (
          <InlineRetry showImage={false} error={error} onRetry={refetch} />
        ) : (
          <LoadingView size={24} style={style.loadingPlaceholder} />
        ))}
    </View>
  );
};

/**
 * `row` serves both the heading with the coin selector and the line with the chosen date and rate,
 * so a change affects both.
 */
const styles = createStyles((t) => ({
  part: { gap: 8 },
  row: {
    minHeight: 24,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
  },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  coin: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  rate: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  // Same height as the loaded chart.
  loadingPlaceholder: { height: 172 },
}));

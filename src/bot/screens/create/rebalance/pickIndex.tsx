/*
 * Shows suggested portfolios in a sheet and hands the coins of the tapped one back to the caller.
 * `pickIndex` opens the sheet with `showQuestion` and passes `answer` down as the selection
 * callback, so a tap on a card emits the coins of its index. The sheet loads the portfolios for
 * the quote coin and owns the chosen period, while each card loads its own past curve for that
 * period. The period changes only the curves and price changes, not the coins that are emitted.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { percentText, toneBySign } from '@/bot/card/figureTexts';
import { type CoinIndex, coinIndexes, indexPast } from '@/bot/rebalance/coinIndexes';
import type { CoinShare } from '@/bot/rebalance/shares';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LineChart } from '@/component/drawing/LineChart';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { Card } from '@/component/layout/Card';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { PageLoading } from '@/component/loading/PageLoading';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useQuery } from '@/network/query/useQuery';

/** Days. */
const periods = ['7', '30', '90', '365'] as const;
/**
 * Derived from the list, so a period added there gets a pill and is accepted here too. The values
 * are strings because they serve as keys of the pills, and are converted with `Number` where days
 * are needed.
 */
type Period = (typeof periods)[number];

interface CellProps {
  /** A suggested portfolio of the most valuable coins. */
  index: CoinIndex;
  period: Period;
  onPress: () => void;
}

/** Base coin of a share, whose `key` is a pair such as "BTC/USDT". */
const baseOf = ({ key }: CoinShare) => key.split('/')[0] ?? '';

/**
 * The coins and their shares come with `index` and are visible at once. Only the curve is loaded
 * here, so a card doesn't wait for it.
 */
const SRMultiChooseCoinIndexCellItemV2 = ({ index, period, onPress }: CellProps) => {
  const style = useStyle(styles);
  const { increase, decrease, secondarySub } = useTheme();
  const st = useStr();
  const num = useNum();
  const { coins } = index;
  // Without data, also after a failed request, the curve is empty and the price change below
  // becomes NaN instead of a misleading 0 or -100%. A curve that ends at 1.25 gives 0.25, which is
  // displayed as 25 percent.
  const { data: curve = [] } = useQuery(indexPast(index, Number(period)));
  // The curve is the value of one unit of investment, so it starts at 1.
  const priceChange = (curve.at(-1) ?? NaN) - 1;
  const tone = toneBySign(priceChange);
  // Needs an entry for each tone. The line of the chart uses the color in all cases, but the text
  // of a plain change keeps the accent color of its style.
  const color = { rise: increase, fall: decrease, plain: secondarySub }[tone];
  // `percent` counts in percent, whereas the formatter expects a fraction: "12.5" becomes 0.125.
  // If the catalogue doesn't know the pair, the base coin from its key is the name.
  const shares = coins.map((coin) => {
    const name = SymbolDataProvider.getSymbol(coin.key)?.baseDisplay ?? baseOf(coin);
    // The no-break space keeps a name and its share on the same line when the list wraps.
    return `${name}\u00A0${num(Number(coin.percent) / 100, { style: 'percent', precision: 2 })}`;
  });
  // The whole card is one button. The icons are hidden from screen readers, as the text below
  // names the same coins. The fixed height around the chart reserves its space, so the card
  // doesn't grow when the curve arrives.
  return (
    <TouchableOpacity role="button" onPress={onPress}>
      <Card isFramed>
        <View style={style.header}>
          <Text style={style.name}>{st('rebalance_index_largest', { count: coins.length })}</Text>
          <Text style={[style.change, tone !== 'plain' && { color }]}>{percentText(priceChange * 100)}</Text>
        </View>
        <View aria-hidden style={style.icons}>
          {coins.map((coin) => (
            <IconCoinMarket key={coin.key} target={baseOf(coin)} size={20} />
          ))}
        </View>
        <View style={{ height: curveHeight }}>
          <LineChart values={curve} height={curveHeight} color={color} />
        </View>
        <Text style={style.shares}>{shares.join(' · ')}</Text>
      </Card>
    </TouchableOpacity>
  );
};

interface Props {
  /** Quote coin of all pairs. */
  quote: string;
  onIndexSelected: (coins: readonly CoinShare[]) => void;
}

const SRMultiChooseCoinIndex = ({ quote, onIndexSelected }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  // Kept in the sheet rather than in the cards, so that one choice applies to all curves.
  const [period, setPeriod] = useState<Period>('30');
  const { data, error, refetch } = useQuery(coinIndexes(quote));
  // Undefined until the portfolios are loaded, which decides what the sheet displays: the list if
  // there is data, otherwise the retry button after an error, or the loading state. Data has
  // priority, so a later error doesn't replace a list that is already there. The titles are also
  // the React keys of the sections and must differ.
  const sections = data && [
    { title: st('rebalance_index_by_value'), indexes: data.byValue },
    { title: st('rebalance_equal'), indexes: data.equal },
  ];
  return (
    <SheetFrame title={st('rebalance_indexes')}>
      {!sections && (error ? <LoadErrorButton onRetry={() => void refetch()} /> : <PageLoading />)}
      {sections && (
        <View style={style.list}>
          <ChoicePills
            choices={periods.map((key) => ({
              key,
              title: st('rebalance_index_days', { days: Number(key) }),
            }))}
            chosen={period}
            onChoose={setPeriod}
            style={style.periods}
          />
          {sections.map(({ title, indexes }) => (
            <View key={title} style={style.section}>
              <Text role="heading" style={style.title}>
                {title}
              </Text>
              {indexes.map((index) => (
                <SRMultiChooseCoinIndexCellItemV2
                  key={index.key}
                  index={index}
                  period={period}
                  onPress={() => onIndexSelected(index.coins)}
                />
              ))}
            </View>
          ))}
        </View>
      )}
    </SheetFrame>
  );
};

/** Asks the user to select a suggested portfolio, and emits its coins. Completes without a value if the user leaves the sheet. */
export const pickIndex = (quote: string): Observable<readonly CoinShare[]> =>
  showQuestion<readonly CoinShare[]>(presentInSheet(), ({ answer }) => (
    <SRMultiChooseCoinIndex quote={quote} onIndexSelected={answer} />
  ));

/**
 * Used for both the chart and the view around it, which must have the same height.
 */
const curveHeight = 40;

/**
 * The negative margin makes the row of pills 16 wider than the other content on each side. Tabular
 * digits have equal widths, so a price change stays steady when its digits change.
 */
const styles = createStyles((t) => ({
  list: { gap: 12 },
  periods: { marginHorizontal: -16 },
  section: { gap: 12 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  header: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  change: {
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  icons: { flexDirection: 'row', gap: 4 },
  shares: { ...font.label, color: t.secondary },
}));

/*
 * Draws how the balance is spread over coins, as a ring with a legend beside it. Each share first
 * gets a color, then shares without a positive value are dropped, and the ring, the legend and the
 * text in the middle all use the resulting slices. Tapping a legend entry stores its name, which
 * decides the slice that is described inside the ring and highlighted in the legend.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CircleChart } from '@/component/drawing/CircleChart';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { shareFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import type { CoinShare } from '@/wallet/worth/coinShares';

const brandColors: Partial<Record<string, string>> = {
  BTC: '#F7931A',
  ETH: '#627EEA',
  USDT: '#26A17B',
  USDC: '#2775CA',
  SOL: '#9945FF',
  BNB: '#F0C030',
};
/** For coins without a brand color: the first color is for the one with the highest value. */
const fallbackColors = ['#E5598B', '#2BC0CC', '#8DB93F', '#B0795A', '#C65BCF', '#5C8A99'];
/** For the slice that combines all further coins. */
const combinedColor = '#9AA0AA';

/** Ring chart of the balance by coin. Tapping an entry of the legend shows its value. */
export const CoinRing = ({ shares }: { shares: CoinShare[] }) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const { valueText } = useAmountFormatters();
  const [selectedName, setSelectedName] = useState<string>();
  // A share without a coin is the combined rest. The name is also what the selection is compared
  // by, so it has to differ between slices.
  const nameOf = ({ coin }: CoinShare) =>
    coin === undefined ? st('profit_allocation_others') : SymbolDataProvider.getCoinDisplay(coin);
  // `value` is a percentage, `price_in_usd` the value in dollars.
  const percentOf = ({ value }: CoinShare) => num(new SafeDecimal(value).div(100), shareFormat);
  // The position in this list picks the fallback color. With BTC, ADA, DOT and the combined share,
  // ADA has index 0 and DOT index 1, while BTC uses its brand color. The combined share isn't in
  // the list, so indexOf gives -1, no fallback color is found, and it becomes gray. So does a
  // seventh coin without a brand color, as there are six fallback colors. The search compares
  // objects, so it needs the original shares and not copies.
  const coinsWithoutBrandColor = shares.filter(({ coin }) => coin !== undefined && !brandColors[coin]);
  const slices = shares
    .map((share) => ({
      ...share,
      color:
        brandColors[share.coin ?? ''] ??
        fallbackColors[coinsWithoutBrandColor.indexOf(share)] ??
        combinedColor,
    }))
    .filter(({ value }) => value > 0);
  // Slices are new objects on each render, so the selection is kept as a name and looked up again.
  // The first slice is used before any tap, and also if the selected coin is no longer among the
  // slices. Without slices this is undefined, and the middle stays empty.
  const selectedSlice = slices.find((slice) => nameOf(slice) === selectedName) ?? slices[0];
  return (
    <View style={style.row}>
      <View role="img" aria-label={st('wallet_spread')}>
        {/* Smaller slices are only in the legend. */}
        <CircleChart pieData={slices.filter(({ value }) => value > 1)} height={144} innerRadius={58} />
        {selectedSlice && (
          <View style={style.middle}>
            <Text style={style.small}>{nameOf(selectedSlice)}</Text>
            <Text style={style.share}>{percentOf(selectedSlice)}</Text>
            <ShrinkingText style={style.small}>{valueText(selectedSlice.price_in_usd)}</ShrinkingText>
          </View>
        )}
      </View>
      <View role="radiogroup" style={style.legend}>
        {slices.map((slice) => (
          <TouchableOpacity
            key={slice.coin ?? 'others'}
            role="radio"
            aria-checked={slice === selectedSlice}
            onPress={() => setSelectedName(nameOf(slice))}
            style={style.entry}
          >
            <View style={[style.dot, { backgroundColor: slice.color }]} />
            <Text numberOfLines={1} style={[style.name, slice === selectedSlice && style.selected]}>
              {nameOf(slice)}
            </Text>
            <Text style={[style.percent, slice === selectedSlice && style.selected]}>{percentOf(slice)}</Text>
          </TouchableOpacity>
        ))}
      </View>
    </View>
  );
};

/**
 * The text in the middle lies over the ring. In a chart 144 wide, the insets of 20 leave 104 for
 * it, which is less than the hole's diameter of 2 × 58 = 116.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 20, paddingHorizontal: 16, paddingVertical: 16 },
  middle: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    start: 20,
    end: 20,
    alignItems: 'center',
    justifyContent: 'center',
  },
  small: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  share: {
    ...font.title,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  legend: { flex: 1 },
  entry: { minHeight: 28, flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  name: { flex: 1, ...font.label, color: t.secondary },
  percent: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  selected: { color: t.accent, fontWeight: '600' },
}));

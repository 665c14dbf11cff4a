/*
 * Draws one place of a ranking: icon, name with a detail and an optional share bar, price and
 * change. The texts arrive formatted, except for the change, which is formatted and coloured here.
 * The row looks up its pair itself, and that decides whether it can be tapped. Since the props are
 * plain strings and numbers, memo can skip the rows whose values are the same when the list
 * renders again.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { FractionBar } from '@/component/progress/FractionBar';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { changeColor } from '@/market/views/pair/changeColor';
import { openPair } from '@/market/views/pair/openPair';
import { PairName } from '@/market/views/pair/PairName';

interface Props {
  /**
   * Serves both as the name and as the target of the icon.
   */
  coin: string;
  /** Quote coin, if it has to be shown. */
  quote?: string;
  /** Text below the name, such as the market capitalization. */
  detail: string;
  /** Share of the whole market, from 0 to 1. */
  share?: number;
  /**
   * Shown as it is, so the caller has to supply a placeholder for an unknown price.
   */
  price: string;
  /** As a fraction: 0.01 is 1%. `NaN` if unknown. */
  change: number;
  /** Key of the pair that a tap opens, if the exchange has it. */
  pairKey: string;
}

/** Row of a ranking. */
export const RankingRow = memo(({ coin, quote, detail, share, price, change, pairKey }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const num = useNum();
  // Undefined if the catalogue lacks the pair. The row is then disabled and announced as a list
  // item, not as a button that does nothing.
  const symbol = useSymbolInfo(pairKey);
  // NaN and infinite values give two dashes. A known change of 0.05 is shown as a percentage with
  // a sign and two padded decimals, as in +5.00%.
  const isChangeKnown = Number.isFinite(change);
  return (
    <TouchableOpacity
      role={symbol ? 'button' : 'listitem'}
      disabled={!symbol}
      onPress={() => symbol && openPair(symbol)}
      style={style.row}
    >
      <IconCoinMarket target={coin} size={28} style={style.icon} />
      <View style={style.names}>
        <PairName coin={coin} quote={quote} coinStyle={style.coin} />
        <Text numberOfLines={1} style={style.detail}>
          {detail}
        </Text>
        {share !== undefined && (
          <FractionBar share={share} color={theme.secondary} height={3} style={style.share} />
        )}
      </View>
      <Text numberOfLines={1} style={style.price}>
        {price}
      </Text>
      <Text numberOfLines={1} style={[style.change, { color: changeColor(change, theme) }]}>
        {isChangeKnown ? num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' }) : '--'}
      </Text>
    </TouchableOpacity>
  );
});

/**
 * The names take the space that is left, while price and change never shrink, so a long name is
 * cut before a figure is. The minimum width of the change keeps the prices of neighbouring rows
 * aligned as long as the changes fit into it. The row has a minimum height only, so larger text
 * can make it grow.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 65, marginHorizontal: 18, flexDirection: 'row', alignItems: 'center' },
  icon: { marginEnd: 12 },
  names: { flex: 1, minWidth: 64, paddingEnd: 8 },
  coin: { lineHeight: 18 },
  detail: {
    marginTop: 5,
    marginBottom: 4,
    ...font.tag,
    fontVariant: ['tabular-nums'],
    color: t.secondary,
  },
  share: { maxWidth: 76 },
  price: {
    flexShrink: 0,
    ...font.body,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  change: {
    flexShrink: 0,
    minWidth: 72,
    marginStart: 8,
    textAlign: 'right',
    ...font.body,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
  },
}));

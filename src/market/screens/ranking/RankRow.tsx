import { memo } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { hasFallen } from '../../views/pair/hasFallen';
import { PairName } from '../../views/pair/PairName';
import { BalanceCoinPercentProcess } from './BalanceCoinPercentProcess';

interface Props {
  coin: string;
  /** What the coin is priced in, where that is not plain. */
  quote?: string;
  detail: string;
  /** Of the whole market, up to 1. */
  share?: number;
  price: string;
  /** A ratio: 0.01 is 1%. */
  change: number;
  /** The pair that a tap opens, if it is traded here. */
  pair: string;
}

/** A place in a ranking. */
export const RankRow = memo(({ coin, quote, detail, share, price, change, pair }: Props) => {
  const style = useStyle(styles);
  const { increase, decrease, secondary } = useTheme();
  const { $num } = useTranslators();
  const symbol = useSymbolInfo(pair);
  const isKnown = Number.isFinite(change);
  const moved = hasFallen(change) ? decrease : increase;
  return (
    <TouchableOpacity
      role={symbol ? 'button' : 'listitem'}
      disabled={!symbol}
      onPress={() => symbol && navigate('CoinMarket', { symbol })}
      style={style.row}
    >
      <IconCoinMarket target={coin} size={28} style={style.icon} />
      <View style={style.names}>
        <PairName coin={coin} quote={quote} coinStyle={style.coin} />
        <Text numberOfLines={1} style={style.detail}>
          {detail}
        </Text>
        {share !== undefined && <BalanceCoinPercentProcess percent={share} />}
      </View>
      <Text numberOfLines={1} style={style.price}>
        {price}
      </Text>
      <View style={quote === undefined ? style.last : style.lastOfPair}>
        <Text numberOfLines={1} style={[style.change, { color: isKnown ? moved : secondary }]}>
          {isKnown ? $num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' }) : '--'}
        </Text>
      </View>
    </TouchableOpacity>
  );
});

const styles = createStyles((t) => ({
  row: { height: 65, marginHorizontal: 18, flexDirection: 'row', alignItems: 'center' },
  icon: { marginEnd: 12 },
  names: { minWidth: 84, flexShrink: 1 },
  coin: { lineHeight: 18 },
  detail: {
    marginTop: 5,
    marginBottom: 4,
    fontSize: 11,
    lineHeight: 14,
    fontVariant: ['tabular-nums'],
    color: t.secondary,
  },
  price: {
    flexShrink: 0,
    marginStart: 'auto',
    paddingStart: 8,
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  /** Makes room where a price is too long for its place. */
  last: { flexShrink: 1, width: 100, minWidth: 56, marginStart: 20, alignItems: 'flex-end' },
  /** The names of two coins, and prices in small parts of one, need the room. */
  lastOfPair: { width: 64, marginStart: 12, alignItems: 'flex-end' },
  change: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
}));

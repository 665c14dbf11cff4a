/*
 * Draws a tappable row with the icon, name, volume, price and a selectable last column of a pair.
 * One ticker from `useRowTicker` supplies the volume, the price and the change, so these agree
 * within a render. `focused` reaches the ticker, the check for closed markets and the last column
 * alike, which ties their updates to the visibility of the list.
 */
import Star from 'lucide-react-native/icons/star';
import { useRef } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import type { WindowFrame } from '@/component/overlay/positionNextTo';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useCloseMarketList } from '@/market/catalogue/maintenance/useMaintenance';
import { useIsFavourite } from '@/market/screens/favourites/toggleFavourite';
import type { DynamicSortKey } from '@/market/screens/list/columns';
import { isUSStocksToken } from '@/market/tags/tagPredicates';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { PriceText } from '@/market/views/pair/PriceText';
import { SymbolName } from '@/market/views/pair/SymbolName';
import { VolumeText } from '@/market/views/pair/VolumeText';
import { measureInApp } from '@/platform/page/measureInApp';
import { RightColumn } from './RightColumn';

interface Props {
  /**
   * Can change while the row stays mounted, as lists reuse rows. Anything kept in state or a ref
   * here must therefore not outlive its pair.
   */
  symbol: ExchangeSymbol;
  /** Whether the list is visible. Rows are updated only then. */
  focused: boolean;
  /** Content of the last column. */
  dynamicSortKey: DynamicSortKey;
  /** Next funding rate as a fraction. "unknown" shows "--". Undefined if the last column has another content. */
  futuresIndex?: number | 'unknown';
  /** Such as "100x". Only for perpetuals. */
  maxLeverage?: string;
  /** Hides the star in lists that contain only favourites. */
  hideStar?: boolean;
  onPress: (symbol: ExchangeSymbol) => void;
  /**
   * Receives the frame of the row along with the pair, so that an overlay can be placed next to
   * it. If undefined, the touchable gets no long press handler at all, and nothing is measured.
   */
  onLongPress?: (symbol: ExchangeSymbol, rowView: WindowFrame) => void;
}

/** Row with the live prices of a pair. Renders again only when this pair changes. */
export const TickerItem = ({ symbol, focused, ...props }: Props) => {
  // A `maxLeverage` of "100x" is appended to the volume as " · 100x", a format that the test of
  // leverages matches.
  const { dynamicSortKey: lastColumn, futuresIndex: fundingRate, maxLeverage, hideStar = false } = props;
  const { onPress, onLongPress } = props;
  const st = useStr();
  const style = useStyle(styles);
  const { colorWarning } = useTheme();
  const rowView = useRef<View>(null);
  const ticker = useRowTicker(symbol, focused);
  const isFavourite = useIsFavourite(symbol);
  // Hooks must run in every render, so the condition is passed as an argument instead of skipping
  // the call. It is false for pairs that aren't US stock tokens and for lists out of view.
  const isClosed = useCloseMarketList(focused && isUSStocksToken(symbol)).includes(symbol.symbol);
  // Measures at the time of the long press, since scrolling moves the row after it renders. The
  // rest parameter gathers the separate measurements into the single frame that `onLongPress`
  // expects.
  const measure = () => measureInApp(rowView.current, (...measured) => onLongPress?.(symbol, measured));
  return (
    <TouchableOpacity
      ref={rowView}
      onPress={() => onPress(symbol)}
      onLongPress={onLongPress && measure}
      style={style.row}
    >
      <IconCoinMarket target={displayCoinsOf(symbol).coin} size={28} isLeverage={symbol.isLeverage} />
      <View style={style.names}>
        <SymbolName symbol={symbol}>
          {isFavourite && !hideStar && <Star size={12} color={colorWarning} fill={colorWarning} />}
        </SymbolName>
        <VolumeText ticker={ticker}>
          {maxLeverage !== undefined && ` · ${maxLeverage}`}
          {symbol.isLeverage && <Text style={style.mark}>{`  ${st('market_leveraged')}`}</Text>}
          {isClosed && <Text style={style.mark}>{`  ${st('market_closed')}`}</Text>}
        </VolumeText>
      </View>
      <PriceText symbol={symbol} ticker={ticker} />
      <RightColumn
        item={symbol}
        visible={focused}
        change={ticker?.changePercent}
        futuresIndex={fundingRate}
        column={lastColumn}
        // The row already shows whether the market is closed.
        disableUSStockTokenNewDisplay
      />
    </TouchableOpacity>
  );
};

/**
 * `names` takes the width that the other columns leave, which pushes the price and the last column
 * to the right edge.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  names: { flex: 1, gap: 2 },
  mark: { color: t.colorWarning },
}));

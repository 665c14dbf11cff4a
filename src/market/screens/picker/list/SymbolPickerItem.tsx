import Star from 'lucide-react-native/icons/star';
import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useIsFavourite } from '@/market/screens/favourites/toggleFavourite';
import { RightColumn, type RightColumnProps } from '@/market/screens/list/row/RightColumn';
import { marketCapOf } from '@/market/screens/meme/list/memeTabs';
import type { CoinEncyclopedia } from '@/market/tags/coinInformation';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { PriceText } from '@/market/views/pair/PriceText';
import { SymbolName } from '@/market/views/pair/SymbolName';
import { VolumeText } from '@/market/views/pair/VolumeText';

interface Props extends Omit<RightColumnProps, 'change' | 'column'> {
  /** Shows the listing date instead of the price change. */
  showOnlineAt?: boolean;
  onPress: (symbol: ExchangeSymbol) => void;
  onFavor: (symbol: ExchangeSymbol) => void;
  /** Shows the row as a checkbox that edits the favourites. */
  enableEditFavor?: boolean;
  /** Such as "100x". Only for perpetuals, if the list shows it. */
  maxLeverage?: string;
  /** All pairs of the list belong to the same market, so that they need no tag for it. */
  isKindKnown?: boolean;
  /** Shows a small star for favourites. */
  showFavorIcon?: boolean;
  /** Name of the stock, for tokens of stocks. Replaces volume and market capitalization. */
  shortName?: string;
  showVol?: boolean;
  /** Shows the market capitalization instead of the volume. */
  showMarketCap?: boolean;
  /** Needed for `showMarketCap`. */
  coin?: CoinEncyclopedia;
}

/** Row of a pair in a picker. Follows the live prices of this pair only. */
export const SymbolPickerItem = ({ item, onPress, onFavor, ...props }: Props) => {
  const {
    enableEditFavor = false,
    showFavorIcon = true,
    shortName = '',
    showVol = false,
    showMarketCap = false,
    showOnlineAt = false,
    isKindKnown,
    coin,
    maxLeverage,
    ...rightColumnProps
  } = props;
  // `futuresIndex` is the funding rate, which only lists that show it provide.
  const defaultColumn = rightColumnProps.futuresIndex === undefined ? 'changed' : 'fundingFee';
  const style = useStyle(styles);
  const { colorWarning, secondary } = useTheme();
  const valueText = useValueText();
  const isFavor = useIsFavourite(item);
  const ticker = useRowTicker(item, rightColumnProps.visible);
  const leverage = maxLeverage === undefined ? '' : ` · ${maxLeverage}`;
  const checkboxProps = enableEditFavor
    ? ({ role: 'checkbox', 'aria-checked': isFavor } as const)
    : undefined;
  const renderDetails = () => {
    if (shortName !== '')
      return (
        <Text numberOfLines={1} style={style.shortName}>
          {`${shortName}${leverage}`}
        </Text>
      );
    if (showMarketCap)
      return (
        <Text numberOfLines={1} style={style.shortName}>
          {valueText(marketCapOf(coin, ticker), { short: true })}
        </Text>
      );
    return showVol && <VolumeText ticker={ticker}>{leverage}</VolumeText>;
  };
  return (
    <TouchableOpacity
      {...checkboxProps}
      onPress={() => (enableEditFavor ? onFavor(item) : onPress(item))}
      style={style.row}
    >
      {enableEditFavor && (
        <Star size={20} color={isFavor ? colorWarning : secondary} fill={isFavor ? colorWarning : 'none'} />
      )}
      <IconCoinMarket target={displayCoinsOf(item).coin} size={28} isLeverage={item.isLeverage} />
      <View style={style.names}>
        <SymbolName symbol={item} isKindKnown={isKindKnown}>
          {isFavor && showFavorIcon && !enableEditFavor && (
            <Star size={12} color={colorWarning} fill={colorWarning} />
          )}
        </SymbolName>
        {renderDetails()}
      </View>
      <PriceText symbol={item} ticker={ticker} />
      <RightColumn
        {...rightColumnProps}
        item={item}
        change={ticker?.changePercent}
        column={showOnlineAt ? 'onlineAt' : defaultColumn}
      />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  names: { flex: 1, gap: 2 },
  shortName: { ...font.tag, color: t.secondary },
}));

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
import { useRowTicker } from '@/market/ticker/useShownTicker';
import { PriceText } from '@/market/views/pair/PriceText';
import { shownCoins } from '@/market/views/pair/shownCoins';
import { SymbolName } from '@/market/views/pair/SymbolName';
import { VolumeText } from '@/market/views/pair/VolumeText';

interface Props extends Omit<RightColumnProps, 'change' | 'column'> {
  /** When the pair was listed takes the place of its change. */
  showOnlineAt?: boolean;
  onPress: (symbol: ExchangeSymbol) => void;
  onFavor: (symbol: ExchangeSymbol) => void;
  /** The whole row is a star that can be set. */
  enableEditFavor?: boolean;
  /** Of a perpetual, where the list tells it. */
  maxLeverage?: string;
  /** Marks favourites with a small star. */
  showFavorIcon?: boolean;
  /** The name of the stock behind the pair. */
  shortName?: string;
  showVol?: boolean;
  /** What the coin is worth in all, in the place of what was traded of it. */
  showMarketCap?: boolean;
  coin?: CoinEncyclopedia;
}

/** A pair that can be picked. News of other pairs don't touch the row. */
export const SymbolPickerItem = ({ item, onPress, onFavor, ...props }: Props) => {
  const { enableEditFavor = false, showFavorIcon = true, shortName = '', showVol = false, ...more } = props;
  const { showMarketCap = false, showOnlineAt = false, coin, maxLeverage, ...right } = more;
  const figures = right.futuresIndex === undefined ? 'changed' : 'fundingFee';
  const style = useStyle(styles);
  const { colorWarning, secondarySub } = useTheme();
  const valueText = useValueText();
  const isFavor = useIsFavourite(item);
  const ticker = useRowTicker(item, right.visible);
  const leverage = maxLeverage === undefined ? '' : ` · ${maxLeverage}`;
  const state = enableEditFavor ? ({ role: 'checkbox', 'aria-checked': isFavor } as const) : undefined;
  return (
    <TouchableOpacity
      {...state}
      onPress={() => (enableEditFavor ? onFavor(item) : onPress(item))}
      style={style.row}
    >
      {enableEditFavor && (
        <Star
          size={20}
          color={isFavor ? colorWarning : secondarySub}
          fill={isFavor ? colorWarning : 'none'}
        />
      )}
      <IconCoinMarket target={shownCoins(item).coin} size={28} isLeverage={item.isLeverage} />
      <View style={style.names}>
        <SymbolName symbol={item}>
          {isFavor && showFavorIcon && !enableEditFavor && (
            <Star size={12} color={colorWarning} fill={colorWarning} />
          )}
        </SymbolName>
        {shortName !== '' ? (
          <Text numberOfLines={1} style={style.shortName}>
            {`${shortName}${leverage}`}
          </Text>
        ) : showMarketCap ? (
          <Text numberOfLines={1} style={style.shortName}>
            {valueText(marketCapOf(coin, ticker), { short: true })}
          </Text>
        ) : (
          showVol && <VolumeText ticker={ticker}>{leverage}</VolumeText>
        )}
      </View>
      <PriceText symbol={item} ticker={ticker} />
      <RightColumn
        {...right}
        item={item}
        change={ticker?.changePercent}
        column={showOnlineAt ? 'onlineAt' : figures}
      />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  names: { flex: 1, gap: 2 },
  shortName: { ...font.tag, color: t.secondary },
}));

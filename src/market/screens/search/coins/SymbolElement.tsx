/*
 * Renders one pair as a row with two touch areas side by side: the star toggles the favourite, and
 * the rest reports the pair to the callback. The favourite state and the ticker come from hooks,
 * so the row updates by itself. One ticker feeds both the price and the change badge, which keeps
 * the two in step. A second line under the name holds an address or a stock's name.
 */
import Star from 'lucide-react-native/icons/star';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SnarlowUtils } from '@/market/meme/SnarlowUtils';
import { toggleFavourite, useIsFavourite } from '@/market/screens/favourites/toggleFavourite';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { ChangeBadge } from '@/market/views/pair/ChangeBadge';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { PriceText } from '@/market/views/pair/PriceText';
import { SymbolName } from '@/market/views/pair/SymbolName';
import { SymbolTag } from '@/market/views/pair/SymbolTag';
import { LoadingText } from './LoadingText';

interface Props {
  symbol: ExchangeSymbol;
  onClick: (symbol: ExchangeSymbol) => void;
  /** Prices are updated only while true. */
  isViewable?: boolean;
  /** Marks meme coins, which are called "Snarlow" in code and tags. */
  showMemeTag?: boolean;
  /** Additional name: the name of the stock, or the contract address of the coin. */
  address?: string;
  isAddressLoading?: boolean;
}

/**
 * Defined outside the component to keep one object identity. A new object on each render would
 * defeat the `memo` of `LoadingText`.
 */
const oneLine = { numberOfLines: 1 };

/** Row of a pair in search results, with its live price and a star for the favourites. */
export const SymbolElement = ({ symbol, onClick, ...props }: Props) => {
  // An address of `undefined`, from a lookup without a result, falls back to the default, and the
  // second line is left out unless it is loading.
  const { isViewable = true, showMemeTag = true, address = '', isAddressLoading = false } = props;
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const isFavor = useIsFavourite(symbol);
  const ticker = useRowTicker(symbol, isViewable);
  // One colour serves outline and fill. The fill is `none` for pairs that aren't favourites, so
  // just the outline shows.
  const starColor = isFavor ? theme.colorWarning : theme.secondary;
  return (
    <View style={style.row}>
      <TouchableOpacity
        role="checkbox"
        aria-checked={isFavor}
        aria-label={st('search_favourite', { pair: displayNameOf(symbol) })}
        onPress={() => toggleFavourite(symbol)}
        style={style.star}
      >
        <Star size={20} color={starColor} fill={isFavor ? starColor : 'none'} />
      </TouchableOpacity>
      <TouchableOpacity onPress={() => onClick(symbol)} style={style.pair}>
        <View style={style.names}>
          <SymbolName symbol={symbol}>
            {showMemeTag && SnarlowUtils.isSnarlow(symbol) && <SymbolTag text={st('search_meme')} />}
          </SymbolName>
          {(isAddressLoading || address !== '') && (
            <LoadingText isLoading={isAddressLoading} text={address} textProps={oneLine} />
          )}
        </View>
        <PriceText symbol={symbol} ticker={ticker} />
        <ChangeBadge
          pairKey={symbol.symbol}
          change={ticker?.changePercent}
          isLive={isViewable}
          isAlwaysColored
        />
      </TouchableOpacity>
    </View>
  );
};

/**
 * `names` takes the free width, which pushes price and change to the end of the row. `paddingEnd`
 * follows the reading direction.
 */
const styles = createStyles(() => ({
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', paddingEnd: 16 },
  star: { width: 50, height: 50, alignItems: 'center', justifyContent: 'center' },
  pair: { flex: 1, minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flex: 1 },
}));

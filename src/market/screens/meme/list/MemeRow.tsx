import Star from 'lucide-react-native/icons/star';
import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toggleFavourite, useIsFavourite } from '@/market/screens/favourites/toggleFavourite';
import { RightColumn } from '@/market/screens/list/row/RightColumn';
import { openMemeTrade } from '@/market/screens/meme/openMemeTrade';
import type { CoinEncyclopedia } from '@/market/tags/coinInformation';
import { useRowTicker } from '@/market/ticker/useShownTicker';
import { PriceText } from '@/market/views/pair/PriceText';
import { SymbolName } from '@/market/views/pair/SymbolName';
import { VolumeText } from '@/market/views/pair/VolumeText';
import { marketCapOf } from './memeTabs';

/** Keeps a coin at hand: with the account of a signed-in user, else on the phone until they sign in. */
export const FavouriteStar = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { colorWarning, secondarySub } = useTheme();
  const isFavourite = useIsFavourite(symbol);
  return (
    <TouchableOpacity
      role="checkbox"
      aria-checked={isFavourite}
      aria-label={st('meme_favourite', { coin: symbol.baseDisplay })}
      hitSlop={{ left: 8 }}
      onPress={() => toggleFavourite(symbol)}
      style={style.star}
    >
      <Star
        size={16}
        color={isFavourite ? colorWarning : secondarySub}
        fill={isFavourite ? colorWarning : 'none'}
      />
    </TouchableOpacity>
  );
};

interface Props {
  symbol: ExchangeSymbol;
  /** The row can be seen: its figures move. */
  isLive: boolean;
  /** Where the list tells what coins are worth in all, and not what was traded of them. */
  coin?: CoinEncyclopedia;
  /** The stock behind a token. */
  shortName?: string;
  showCap: boolean;
  showOnlineAt: boolean;
}

/** A meme coin with its live figures. A tap leads to its quick trade. */
export const MemeRow = ({ symbol, isLive, coin, shortName, showCap, showOnlineAt }: Props) => {
  const style = useStyle(styles);
  const valueText = useValueText();
  const ticker = useRowTicker(symbol, isLive);
  return (
    <View style={style.line}>
      <FavouriteStar symbol={symbol} />
      <TouchableOpacity onPress={() => openMemeTrade(symbol)} style={style.row}>
        <IconCoinMarket target={symbol.base} size={24} />
        <View style={style.names}>
          <SymbolName symbol={symbol} />
          {shortName !== undefined && (
            <Text numberOfLines={1} style={style.cap}>
              {shortName}
            </Text>
          )}
          {showCap ? (
            <Text numberOfLines={1} style={style.cap}>
              {valueText(marketCapOf(coin, ticker), { short: true })}
            </Text>
          ) : (
            <VolumeText ticker={ticker} />
          )}
        </View>
        <PriceText symbol={symbol} ticker={ticker} />
        <RightColumn
          item={symbol}
          visible={isLive}
          change={ticker?.changePercent}
          column={showOnlineAt ? 'onlineAt' : 'changed'}
          disableUSStockTokenNewDisplay
        />
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  line: { flexDirection: 'row', alignItems: 'center', paddingStart: 8, paddingEnd: 16 },
  star: { width: 36, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  row: { flex: 1, minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 8 },
  names: { flex: 1, gap: 2 },
  cap: { ...font.tag, fontVariant: ['tabular-nums'], color: t.secondary },
}));

/*
 * Draws the row of a new or announced coin, with a star to mark it as a favourite. The pair is
 * looked up in the catalogue by base and quote, and the result decides the displayed names, the
 * page that a press opens and whether a price can be shown. Announced coins go through
 * `useListing` instead, which leads from a countdown to a late notice or the price. `isLive` is
 * handed down to the hooks that update the figures, so a hidden row can stay mounted without
 * following them.
 */
import Star from 'lucide-react-native/icons/star';
import { Text, View } from 'react-native';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbol } from '@/market/catalogue/useSymbols';
import type { NewCoin } from '@/market/listing/newCoins';
import { toggleFavourite, useIsFavourite } from '@/market/screens/favourites/toggleFavourite';
import { useListing } from '@/market/screens/listing/useListing';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { openPair } from '@/market/views/pair/openPair';
import { PairName } from '@/market/views/pair/PairName';
import { PriceWithChange } from '@/market/views/pair/PriceWithChange';
import { SymbolTag } from '@/market/views/pair/SymbolTag';
import { useDateFormatter } from '@/network/date/DateFormatter';

interface Props {
  coin: NewCoin;
  /** Whether the row is visible. The countdown and prices are updated only then. */
  isLive: boolean;
}

/**
 * Also the unit for the home section's placeholders: four rows reserve 240. The row uses it as a
 * minimum, so a name that wraps can make it taller.
 */
export const rowHeight = 60;

/**
 * A component of its own, because `useRowTicker` needs a symbol and hooks can't be called
 * conditionally. The callers mount it only once they have one.
 */
const Figures = ({ symbol, isLive }: { symbol: ExchangeSymbol; isLive: boolean }) => (
  <PriceWithChange symbol={symbol} ticker={useRowTicker(symbol, isLive)} />
);

/** Time until an announced coin is listed, then its price. */
const Announced = ({ coin, isLive }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { left, ended, listed } = useListing(coin, isLive);
  // Tested before `ended`: a pair that is already traded shows its price, even though its listing
  // time has passed.
  if (listed) return <Figures symbol={listed} isLive={isLive} />;
  // The listing time has passed, but the exchange doesn't trade the pair yet.
  if (ended) return <Text style={style.late}>{st('market_pending_late')}</Text>;
  // Neither listed nor ended, so the countdown is still running.
  return (
    <Text role="timer" style={style.time}>
      {left}
    </Text>
  );
};

/** Row of a new or an announced coin, with its price or the time until its listing. */
export const CoinListItem = ({ coin, isLive }: Props) => {
  const { base, quote, online_at, isAnnounced } = coin;
  const st = useStr();
  const style = useStyle(styles);
  const { colorWarning, secondary } = useTheme();
  const { year_day, month_minute } = useDateFormatter();
  // May be undefined, for example for an announced pair that isn't in the catalogue. Everything
  // below needs a fallback for that case.
  const symbol = useSymbol(base, quote);
  const isFavourite = useIsFavourite(coin);
  // The base of a perpetual ends in ".PERP".
  const name = base.replace(/\.PERP$/, '');
  // For "ABC.PERP" the name is "ABC", which differs from the base, so the row gets the perpetual
  // tag. For "ABC" both are equal and there is no tag.
  const isPerpetual = name !== base;
  // The catalogue's display name comes first. Without it, the base is shown without its suffix.
  const displayedName = symbol?.baseDisplay ?? name;
  const displayedQuote = symbol?.quoteDisplay ?? quote;
  const starColor = isFavourite ? colorWarning : secondary;
  // The fallback route gets the full base, such as "ABC.PERP/USDT". With the shortened name, a
  // perpetual would be addressed like the spot pair of the same coin.
  const open = () => (symbol ? openPair(symbol) : navigateTo('CoinMarket', { pair: `${base}/${quote}` }));
  // The star is a sibling of the pressable area, not its child, so that marking a favourite
  // doesn't open the pair as well.
  return (
    <View style={style.row}>
      <TouchableOpacity onPress={open} style={style.coin}>
        <IconCoinMarket target={name} size={36} />
        <View style={style.names}>
          <View style={style.name}>
            <PairName coin={displayedName} quote={displayedQuote} />
            {isPerpetual && <SymbolTag text={st('futures_perpetual_short')} />}
          </View>
          <Text numberOfLines={1} style={style.date}>
            {(isAnnounced ? month_minute : year_day)(online_at)}
          </Text>
        </View>
        {isAnnounced ? (
          <Announced coin={coin} isLive={isLive} />
        ) : (
          symbol && <Figures symbol={symbol} isLive={isLive} />
        )}
      </TouchableOpacity>
      <TouchableOpacity
        role="checkbox"
        aria-checked={isFavourite}
        aria-label={st('search_favourite', { pair: `${displayedName}/${displayedQuote}` })}
        onPress={() => toggleFavourite(coin)}
        style={style.star}
      >
        <Star size={16} color={starColor} fill={isFavourite ? starColor : 'none'} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * Both `row` and `coin` have the minimum height, so the pressable area fills the row from top to
 * bottom. The star's icon is 16 wide, but its touch area is 44 by 44.
 */
const styles = createStyles((t) => ({
  row: { minHeight: rowHeight, flexDirection: 'row', alignItems: 'center', paddingStart: 16, paddingEnd: 2 },
  coin: { flex: 1, minHeight: rowHeight, flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flex: 1, gap: 2 },
  name: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 4 },
  date: { ...font.label, fontVariant: ['tabular-nums'], color: t.secondary },
  time: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'], color: t.accent },
  late: { ...font.body, color: t.secondary },
  star: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));

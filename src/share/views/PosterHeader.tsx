/*
 * Lays out the top of a poster: a 40-point coin icon or avatar on the left, and beside it the
 * title, an optional row of small coin icons and the tags. The data comes in through props. Two
 * things come from elsewhere: the table of US stocks, which can add a company name in front of the
 * tags, and local state that remembers an avatar address that failed to load.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useLocale } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { TagView } from '@/component/text/TagView';
import { getSymbolShortNameCoin } from '@/market/tags/getSymbolShortNameCoin';
import { useUSStockTokenInfoByLang } from '@/market/tags/useUSStockTokenInfo';
import { Picture } from '@/platform/picture/picture';
import type { PosterLayout } from '@/share/layouts';
import type { PosterData } from '@/share/poster';
import { FixedSizeText } from './FixedSizeText';

const maxCoins = 5;

/** Overlapping coin icons, the largest share in front, and the number of further coins. */
const Coins = ({ coins }: { coins: readonly string[] }) => {
  const style = useStyle(styles);
  // Negative for short lists, hence the check for more than zero below. Seven coins give 7 - 5 = 2
  // and the text "+2"; three give -2 and no text. The order of `coins` decides the stacking: the
  // first gets zIndex 5, the fifth 1.
  const hiddenCoinCount = coins.length - maxCoins;
  return (
    <View style={style.coins}>
      {coins.slice(0, maxCoins).map((coin, i) => (
        <View key={coin} style={{ marginStart: i ? -6 : 0, zIndex: maxCoins - i }}>
          <IconCoinMarket target={coin} size={20} />
        </View>
      ))}
      {hiddenCoinCount > 0 && <FixedSizeText style={style.more}>{`+${hiddenCoinCount}`}</FixedSizeText>}
    </View>
  );
};

/** Title and tags of a poster, with the coin or person that it is about. */
export const PosterHeader = ({
  title,
  tags,
  coin,
  coins,
  avatar: avatarUrl,
  titleLines,
}: PosterData & Pick<PosterLayout, 'titleLines'>) => {
  const style = useStyle(styles);
  const { fill } = useTheme();
  // Keeps the failed address instead of a flag, so a different avatar address is tried without
  // resetting anything.
  const [failedUrl, setFailedUrl] = useState('');
  // Stocks are better known by their company's short name than by their token.
  const { tokenInfoMap: stocks } = useUSStockTokenInfoByLang({
    locale: useLocale(),
    isActive: coin !== undefined,
  });
  // Stays undefined without a coin or a matching entry in the map, and then no tag is added.
  const stock = coin && stocks.get(getSymbolShortNameCoin(coin))?.short_name;
  // A list with one coin doesn't count: the row of small icons needs at least two, and it replaces
  // the large icon of `coin`.
  const hasCoins = coins !== undefined && coins.length > 1;
  // The company name goes first because the tags have room for one line, and later ones are the
  // first to be clipped.
  const shownTags = [...(stock ? [stock] : []), ...(tags ?? [])];
  return (
    <View style={style.header}>
      {coin !== undefined && !hasCoins && <IconCoinMarket target={coin} size={40} />}
      {avatarUrl !== undefined && avatarUrl !== failedUrl && (
        <Picture uri={avatarUrl} side={40} color={fill} onError={() => setFailedUrl(avatarUrl)} />
      )}
      <View style={style.titles}>
        <FixedSizeText numberOfLines={titleLines} style={style.title}>
          {title}
        </FixedSizeText>
        {hasCoins && <Coins coins={coins} />}
        {shownTags.length > 0 && (
          <View style={style.tags}>
            {shownTags.map((tag) => (
              <TagView key={tag} allowFontScaling={false}>
                {tag}
              </TagView>
            ))}
          </View>
        )}
      </View>
    </View>
  );
};

/**
 * `tags` wraps inside a fixed height of 16, so tags that don't fit in the first line are hidden
 * whole instead of being cut in the middle.
 */
const styles = createStyles((t) => ({
  header: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  titles: { flex: 1, gap: 4 },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 4, height: 16, overflow: 'hidden' },
  coins: { flexDirection: 'row', alignItems: 'center' },
  more: { marginStart: 4, ...font.label, color: t.secondary },
}));

/*
 * Lays out what a user sees of a pair before its trading starts: the countdown card, a notice, the
 * coin's description, a promotion banner and a button that adds or removes the favourite. The
 * description is requested by `base`, while the texts name the coin by `baseDisplay`. Apart from
 * the countdown, what changes on the page depends on the encyclopedia's response, the favourite
 * state and the banner hook.
 */
import { ScrollView, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { GradientFill } from '@/component/drawing/GradientFill';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useInnovateActivity } from '@/market/screens/coin/activity/useInnovateActivity';
import { toggleFavourite, useIsFavourite } from '@/market/screens/favourites/toggleFavourite';
import { useCoinEncyclopedia } from '@/market/tags/useCoinEncyclopedia';
import { CountdownBoxes } from './CountdownBoxes';

interface Props {
  symbol: ExchangeSymbol;
  /** Start of trading in milliseconds. */
  listingTime: number;
}

/**
 * Label at the top of the countdown card. The gradient comes before the text so that it is painted
 * behind it, and `overflow: 'hidden'` in the style clips it to the rounded corner.
 */
const Tag = ({ text }: { text: string }) => {
  const style = useStyle(styles);
  const { velkor, primarySub } = useTheme();
  return (
    <View style={style.tag}>
      <GradientFill colors={[velkor, primarySub]} end={[1, 0]} />
      <Text style={style.tagText}>{text}</Text>
    </View>
  );
};

/** Page content for a pair that is not traded yet: a countdown, and the description of its coin. */
export const CountdownCoinDetail = ({ symbol, listingTime }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { base, quote, baseDisplay: coin } = symbol;
  // An error hides the whole section, even if there is data. Without an error, missing data shows
  // the skeleton. A response of `{}` counts as data, so it leads to the text for a missing
  // description.
  const { data, error } = useCoinEncyclopedia({ base, isActive: true });
  const story = data?.description;
  // Decides both the look and the text of the button, so that they change together after a press.
  const isFavourite = useIsFavourite(symbol);
  // Banner of the pair's promotion, if there is one.
  const { renderInnovateActivityBanner } = useInnovateActivity(base, quote, 'countdown');
  return (
    <ScrollView contentContainerStyle={style.page}>
      <View style={style.card}>
        <Tag text={st('coin_listing_soon')} />
        <CountdownBoxes until={listingTime} />
      </View>
      <Text style={style.notice}>{st('coin_listing_not_yet')}</Text>
      {/* The description is omitted after an error, as the server may not know a new coin yet. */}
      {!error && (
        <View style={style.story}>
          <Text role="heading" style={style.title}>
            {st('coin_listing_about', { coin })}
          </Text>
          {data ? (
            <Text style={style.text}>{typeof story === 'string' ? story : st('coin_listing_no_story')}</Text>
          ) : (
            <SkeletonCard height={20} />
          )}
        </View>
      )}
      {renderInnovateActivityBanner()}
      <View style={style.space} />
      <VButton
        type={isFavourite ? VButtonType.default : VButtonType.primary}
        text={st(isFavourite ? 'coin_listing_forget' : 'coin_listing_keep', { coin })}
        onPress={() => toggleFavourite(symbol)}
      />
    </ScrollView>
  );
};

/**
 * `flexGrow` makes the content at least as tall as the scroll view, and `space` takes the height
 * that is left. This keeps the button at the bottom when the content is short, while longer
 * content scrolls.
 */
const styles = createStyles((t) => ({
  page: { flexGrow: 1, gap: 24, padding: 16 },
  card: {
    overflow: 'hidden',
    alignItems: 'center',
    gap: 24,
    paddingBottom: 24,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  tag: { alignSelf: 'flex-start', overflow: 'hidden', borderBottomEndRadius: 12 },
  tagText: { paddingHorizontal: 12, fontSize: 12, lineHeight: 24, fontWeight: '600', color: t.whiteFont },
  notice: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  story: { gap: 8 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
  space: { flex: 1 },
}));
